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
    std::string path;           // by which the game finds it: "Assets/Resource/Weapons/Cannon.prefab"
    std::string className;
    engine::Data data;          // its fields
    std::string bytes;          // what is no YAML, such as pictures and sounds
    const Package* package = nullptr;
    std::string source;         // the file that it comes from, for messages
    std::string guid;
    std::string bundle;
    std::set<const Item*> uses; // assets that it refers to by path, not by GUID
    std::vector<std::string> bases;     // paths of the records that it inherits from, directly or not
    std::set<std::string_view> lacks;   // fields that it needs and leaves out

    const engine::ClassInfo* Class() const;
    /// Its path without the ending.
    std::string_view Stem() const;
};

/// All assets of a build, found by path or GUID.
class Items {
public:
    /// Returns the item with this path, and adds it if there is none.
    Item& At(const std::string& path);
    Item* Find(std::string_view path);
    /// Removes all items that `isMeant` accepts. Call it only before Index. Pointers to the other items become invalid.
    void Remove(bool (*isMeant)(const Item&));

    std::deque<Item>& All() { return items; }
    const std::deque<Item>& All() const { return items; }
    /// Prepares the search below. Call it once all items are there, and have their class and GUID.
    void Index();

    struct Search {
        std::vector<Item*> found;               // one, unless there is none or the text fits several
        std::vector<std::string_view> others;   // if none was found: names of all items of this type, to suggest one

        /// Returns the message for a `text` that fits no asset, or several. `kind` is what was looked for, such as "template".
        std::string Complaint(std::string_view kind, std::string_view text) const;
    };
    /// Finds assets by their whole path, by GUID, or by the end of their path, with or without the file's ending. If some of
    /// them belong to `package`, the others do not count.
    Search Find(std::string_view text, const std::type_info& type, const Package* package);

private:
    std::deque<Item> items;
    std::unordered_map<std::string_view, Item*> byPath;
    std::unordered_map<std::string_view, Item*> byGuid;
    std::unordered_multimap<std::string_view, Item*> byName;
};

} // namespace packer
