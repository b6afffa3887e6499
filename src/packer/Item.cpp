/*
 * Keeps the items of a build in a deque, with tables beside it whose keys are views into the
 * items' own strings. `At` and `Remove` keep the table of paths up to date, while `Index` fills
 * those for GUIDs and names once the set of items is settled. The search by text tries the exact
 * tables first and compares the ends of paths last; its result can word its own error message.
 */
#include "packer/Item.h"

#include "engine/base/Files.h"
#include "engine/base/Text.h"
#include "engine/content/AssetKind.h"
#include "engine/content/FieldData.h"
#include "engine/object/ClassInfo.h"

namespace packer {

namespace {

/// Returns "Weapons/Cannon" for "Weapons/Cannon.prefab": all before the first dot of the file's name.
std::string_view WithoutEnding(std::string_view path) {
    // Without a slash, `rfind` gives npos and adding 1 wraps to 0, so the search begins at the
    // start. Dots in folder names are passed over.
    std::size_t dot = path.find('.', path.rfind('/') + 1);
    return path.substr(0, dot);
}

// `engine::Asset` accepts any item, even one whose class is unknown. For other types both classes
// must be known.
bool IsOfType(const Item& item, const std::type_info& type) {
    if (type == typeid(engine::Asset)) return true;
    const engine::ClassInfo* actual = item.Class();
    const engine::ClassInfo* wanted = engine::ClassInfo::Find(type);
    return actual && wanted && actual->Is(*wanted);
}

// The match has to begin at a folder boundary: "Cannon" fits "Weapons/Cannon" but not
// "Weapons/BigCannon".
bool EndsWithPath(std::string_view path, std::string_view end) {
    return path.ends_with(end) && (path.size() == end.size() || path[path.size() - end.size() - 1] == '/');
}

} // namespace

const engine::ClassInfo* Item::Class() const { return engine::ClassInfo::Find(className); }

std::string_view Item::Stem() const { return WithoutEnding(path); }

Item& Items::At(const std::string& path) {
    if (Item* found = Find(path)) return *found;
    Item& item = items.emplace_back();
    item.path = path;
    // The key must view the item's own path, not the argument, which may be gone after the call.
    // Growing a deque at its end leaves references to its items valid.
    byPath.emplace(item.path, &item);
    return item;
}

Item* Items::Find(std::string_view path) {
    auto found = byPath.find(path);
    return found == byPath.end() ? nullptr : found->second;
}

void Items::Remove(bool (*isMeant)(const Item&)) {
    // Cleared first, because erasing moves and destroys the strings that the keys view.
    byPath.clear();
    std::erase_if(items, isMeant);
    for (Item& item : items) byPath.emplace(item.path, &item);
}

// If two items share a GUID, the first keeps it. A second call would enter the names twice.
void Items::Index() {
    for (Item& item : items) {
        byGuid.emplace(item.guid, &item);
        byName.emplace(engine::PathName(item.Stem()), &item);
    }
}

// Expects no match or at least two, since it reads `found[1]`; do not call it for a search that
// found exactly one.
std::string Items::Search::Complaint(std::string_view kind, std::string_view text) const {
    if (found.empty()) return engine::ToText("there is no ", kind, " \"", text, "\"", engine::Suggest(engine::PathName(text), others));
    return engine::ToText("\"", text, "\" may be ", found[0]->path, " or ", found[1]->path, "; write more of its path");
}

Items::Search Items::Find(std::string_view text, const std::type_info& type, const Package* package) {
    if (Item* whole = Find(text); whole && IsOfType(*whole, type)) return {{whole}, {}};
    if (auto known = byGuid.find(text); known != byGuid.end() && IsOfType(*known->second, type)) return {{known->second}, {}};
    Search search;
    // Looks up the last name alone, then compares the longer text: "Weapons/Cannon.prefab" is
    // looked up as "Cannon" and has to match the end of the full path.
    auto [from, to] = byName.equal_range(engine::PathName(WithoutEnding(text)));
    for (; from != to; ++from) {
        Item* item = from->second;
        bool isMeant = EndsWithPath(item->Stem(), text) || EndsWithPath(item->path, text);
        if (isMeant && IsOfType(*item, type)) search.found.push_back(item);
    }
    auto isOwn = [&](const Item* item) { return item->package == package; };
    if (std::any_of(search.found.begin(), search.found.end(), isOwn)) std::erase_if(search.found, std::not_fn(isOwn));
    if (search.found.empty())
        for (const Item& item : items)
            if (IsOfType(item, type)) search.others.push_back(engine::PathName(item.Stem()));
    return search;
}

} // namespace packer
