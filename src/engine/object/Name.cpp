/*
 * Stores each distinct text once and hands out its address, so that equal names have equal
 * pointers.
 */
#include "engine/object/Name.h"

#include <unordered_set>

namespace engine {

const std::string& Name::Empty() {
    static const std::string empty;
    return empty;
}

Name::Name(std::string_view value) : text(&Empty()) {
    if (value.empty()) return;
    struct Equal : std::equal_to<std::string_view> { using is_transparent = void; };
    struct Hash : std::hash<std::string_view> { using is_transparent = void; };
    static auto* names = new std::unordered_set<std::string, Hash, Equal>;      // outlives all objects
    auto found = names->find(value);
    // The set may rehash as it grows, but its strings do not move, so these pointers stay valid.
    text = found != names->end() ? &*found : &*names->emplace(value).first;
}

} // namespace engine
