#pragma once

#include <string>
#include <string_view>

namespace engine {

/// The GUID of a record of class T, or empty. Authors of content may write the record's name: the packer, the program that packs
/// content, checks it and puts the GUID in its place. If T is an entry of a list in the GlobalData record, such as DropBag, this
/// is the entry's ID, which stays as it was written. A forward declaration of T is enough.
template<class T>
struct Guid : std::string {
    using Target = T;
    using std::string::string;
    Guid(std::string text) : std::string(std::move(text)) {}
    Guid(std::string_view text) : std::string(text) {}
};

/// The key of a translated text, or empty. The packer checks that all languages have the text.
struct TextKey : std::string {
    static constexpr std::string_view kind = "TextKey";
    using std::string::string;
    TextKey(std::string text) : std::string(std::move(text)) {}
};

/// Returns the class's name without namespaces, "AircraftData". A forward declaration of T is enough.
template<class T>
constexpr std::string_view ClassNameOf() {
    std::string_view name = __PRETTY_FUNCTION__;        // "… [with T = Vask::AircraftData; …]"
    name.remove_prefix(name.find("T = ") + 4);
    name = name.substr(0, name.find_first_of(";]"));
    return name.substr(name.rfind(':') + 1);
}

} // namespace engine
