#pragma once

#include <string>
#include <string_view>

namespace engine {

/// The GUID of a record, or empty. Authors may write the record's name in content: the packer sees that there is such a
/// record, and puts the GUID in its place. T may be declared only.
template<class T>
struct Guid : std::string {
    using Target = T;
    using std::string::string;
    Guid(std::string text) : std::string(std::move(text)) {}
    Guid(std::string_view text) : std::string(text) {}
};

/// The key of a translated text, or empty. The packer sees that all languages have it.
struct TextKey : std::string {
    static constexpr std::string_view kind = "TextKey";
    using std::string::string;
    TextKey(std::string text) : std::string(std::move(text)) {}
};

/// "AircraftData", also for a class that is declared only.
template<class T>
constexpr std::string_view ClassNameOf() {
    std::string_view name = __PRETTY_FUNCTION__;        // "… [with T = Vask::AircraftData; …]"
    name.remove_prefix(name.find("T = ") + 4);
    name = name.substr(0, name.find_first_of(";]"));
    return name.substr(name.rfind(':') + 1);
}

} // namespace engine
