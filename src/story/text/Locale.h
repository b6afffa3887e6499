#pragma once

#include <string>
#include <string_view>

namespace Vask {

/// A language and the country where it is spoken, each in two letters.
struct Locale {
    Locale(std::string language, std::string country) : LanguageCode(std::move(language)), CountryCode(std::move(country)) {}
    /// Reads a text like "de_DE". A missing language becomes English, and a missing country the United States.
    explicit Locale(std::string_view text)
        : LanguageCode(text.size() < 2 ? "en" : text.substr(0, 2)), CountryCode(text.size() < 5 ? "US" : text.substr(3, 2)) {}

    std::string LanguageCode;
    std::string CountryCode;

    bool operator==(const Locale&) const = default;
};

} // namespace Vask
