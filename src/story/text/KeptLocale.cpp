/*
 * Stores the locale in the engine's preferences as one text such as "de_DE", which Locale's
 * constructor takes apart again.
 */
#include "story/text/KeptLocale.h"

#include "engine/base/Preferences.h"

namespace Vask {

static constexpr char localeKey[] = "Locale";

void KeepLocale(const Locale& locale) {
    const std::string name = locale.LanguageCode + "_" + locale.CountryCode;
    // Spares a write to the preferences when nothing has changed.
    if (engine::Preferences::GetString(localeKey) == name) return;
    engine::Preferences::SetString(localeKey, name);
    engine::Preferences::Save();
}

std::optional<Locale> KeptLocale() {
    const std::string name = engine::Preferences::GetString(localeKey);
    return name.empty() ? std::nullopt : std::optional(Locale(name));
}

} // namespace Vask
