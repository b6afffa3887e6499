#pragma once

#include "engine/content/Data.h"

#include <deque>
#include <set>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace engine {
class ClassInfo;
}

namespace packer {

struct Package;

/// An asset on its way from its source files into a bundle.
struct Item {
    std::string path;           // in the project: "Assets/Resource/Weapons/Cannon.prefab"
    std::string className;
    engine::Data data;
    std::string bytes;
    const Package* package = nullptr;
    std::string source;         // a file, for messages
    std::string guid;
    std::string bundle;
    std::set<const Item*> uses;

    const engine::ClassInfo* Class() const;
    /// Its path without the ending.
    std::string_view Stem() const;
};

/// All assets of a build, found by what authors call them.
class Items {
public:
    /// The one with this path, made if absent.
    Item& At(const std::string& path);
    Item* Find(std::string_view path);
    /// Before Index; the others move.
    void Remove(bool (*isMeant)(const Item&));

    std::deque<Item>& All() { return items; }
    const std::deque<Item>& All() const { return items; }
    /// Call it once all are there, and have their class and GUID.
    void Index();

    struct Search {
        std::vector<Item*> found;               // one, unless there is none or the text fits several
        std::vector<std::string_view> others;   // names of the right type, to find what was meant
    };
    /// By whole path, by GUID, or by the end of a path with or without its ending. What belongs to the same package
    /// as the one who asks comes first.
    Search Find(std::string_view text, const std::type_info& type, const Package* package);

private:
    std::deque<Item> items;
    std::unordered_map<std::string_view, Item*> byPath;
    std::unordered_map<std::string_view, Item*> byGuid;
    std::unordered_multimap<std::string_view, Item*> byName;
};

} // namespace packer
