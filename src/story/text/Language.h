#pragma once

#include "story/text/Locale.h"

#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

namespace Vask {

/// The texts of one language, by their keys.
class Language {
public:
    /// Replaces all texts by those of this locale, from the file "de_DE" below the path, else "de", else "en". Without a locale it
    /// takes the system's.
    static void Load(std::string_view languagePath, std::optional<Locale> locale = {});
    /// None before the first load.
    static const std::optional<Locale>& GetCurrentLocale();

    /// Returns the key's text, or the key itself when it has none.
    static std::string Get(std::string_view key);
    /// Replaces names in braces by their values, one after the other: with `{{"COUNT", "10"}}`, "{COUNT}" becomes "10".
    static std::string GetStringWithParams(std::string_view key,
                                           std::initializer_list<std::pair<std::string_view, std::string_view>> params);
};

/// Shows translated texts, and shows them anew when the language has changed. That works only for the classes that RefreshTexts
/// in GlobalController.cpp lists, and for most of them only while their object is active.
class ILocalized {
public:
    virtual ~ILocalized() = default;
    virtual void ShowInCurrentLanguage() = 0;
};

} // namespace Vask
