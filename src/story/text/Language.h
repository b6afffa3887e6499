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
    /// Puts the texts of this locale in the place of those before: from "de_DE" below the path, else from "de", else from
    /// "en". The system's locale when none is given.
    static void Load(std::string_view languagePath, std::optional<Locale> locale = {});
    /// None before the first load.
    static const std::optional<Locale>& GetCurrentLocale();

    /// The key itself when it has no text.
    static std::string Get(std::string_view key);
    /// Values take the places of their names in braces, one after the other: `{{"COUNT", "10"}}`.
    static std::string GetStringWithParams(std::string_view key,
                                           std::initializer_list<std::pair<std::string_view, std::string_view>> params);
};

/// What shows a translated text, and takes it anew when the language has changed.
class ILocalized {
public:
    virtual ~ILocalized() = default;
    virtual void ShowInCurrentLanguage() = 0;
};

} // namespace Vask
