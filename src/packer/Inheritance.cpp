/*
 * Completes records from those that they name in `use`. `InheritRecords` first turns the names
 * `_For_X` into ordinary `use` entries, then has `Heirs` complete one record after another,
 * finishing a record's bases before `FillFrom` copies from them. A record loses its `use` when its
 * turn comes, so a later visit finds nothing left to do. Records whose name begins with _ are
 * removed last, because the others take from them until then.
 */
#include "packer/Inheritance.h"

#include "engine/base/Files.h"
#include "engine/base/Text.h"
#include "engine/content/FieldData.h"

#include <map>

namespace packer {

using engine::Data;
using engine::ToText;

namespace {

bool IsRecord(const Item& item) { return item.path.ends_with(".asset"); }

bool NamesClass(const Data::Member& member) { return engine::ClassInfo::Find(member.key.Text()); }

class Heirs {
public:
    Heirs(Items& items, engine::Problems& problems) : problems(problems) {
        for (Item& item : items.All())
            if (IsRecord(item)) byName.emplace(engine::PathName(item.Stem()), &item);
    }

    // Takes `use` out before following it, so that heirs do not get the key and a record reached
    // twice is completed once. Of several bases the first wins, because `FillFrom` adds only what
    // is still missing.
    void Inherit(Item& record) {
        if (!record.data.Find("use")) return;
        const Data use = record.data["use"];
        record.data.Remove("use");
        waiting.insert(&record);
        if (use.IsList()) for (const Data& one : use) TakeFrom(one, record);
        else TakeFrom(use, record);
        waiting.erase(&record);
    }

private:
    void TakeFrom(const Data& use, Item& record) {
        Item* base = FindBase(use, record);
        if (!base) return;
        // Must come before `Inherit(*base)`: a record in progress has no `use` any more, so that
        // call would return at once and leave half-filled data to copy from.
        if (waiting.contains(base)) return problems.Add(use, ToText("\"", base->path, "\" uses itself, by way of ", record.path));
        Inherit(*base);
        record.bases.push_back(base->path);
        record.bases.insert(record.bases.end(), base->bases.begin(), base->bases.end());
        Data inherited = base->data;
        // Without this, a record that states no GUID would get the one of its base.
        inherited.Remove("guid");
        FillFrom(record.data, inherited);
    }

    /// Returns the record that `use` names in the folder nearest to `record`. Null if there is none, or several are equally near.
    Item* FindBase(const Data& use, const Item& record) {
        std::multimap<std::size_t, Item*, std::greater<>> byNearness;
        for (auto [one, end] = byName.equal_range(engine::PathName(use.Text())); one != end; ++one) {
            const std::string& path = one->second->path;
            // Length of the common start of both paths; the last slash within it measures
            // nearness. For A/B/X.asset, A/B/Y.asset scores 3 and A/Y.asset scores 1, so the first
            // is nearer. A/B/C/Y.asset scores 3 too, which makes the name ambiguous.
            const auto alike = std::size_t(std::ranges::mismatch(path, record.path).in1 - path.begin());
            // The record itself scores 0, so it can use a record of the same name from another
            // folder. If it is the sole match, `TakeFrom` reports the circle.
            if (one->second->Stem().ends_with("/" + use.Text()))
                byNearness.emplace(one->second == &record ? 0 : path.rfind('/', alike - 1), one->second);
        }
        if (byNearness.empty()) {
            std::vector<std::string_view> names;
            for (const auto& [name, item] : byName) names.push_back(name);
            problems.Add(use, ToText("there is no record \"", use.Text(), "\"", engine::Suggest(use.Text(), names)));
            return nullptr;
        }
        const auto nearest = byNearness.begin();
        if (byNearness.count(nearest->first) == 1) return nearest->second;
        problems.Add(use, ToText("\"", use.Text(), "\" may be ", nearest->second->path, " or ", std::next(nearest)->second->path,
                                 "; write more of its path"));
        return nullptr;
    }

    engine::Problems& problems;
    // The keys are views into the items' paths, so no item may be moved or removed while this is
    // in use.
    std::multimap<std::string_view, Item*> byName;
    std::set<const Item*> waiting;      // records whose base is being completed, to notice those that use themselves
};

void AddUse(Data& record, const Data& name) {
    Data uses = record["use"].IsList() ? record["use"] : Data::EmptyList();
    if (record["use"].IsText()) uses.Add(record["use"]);
    uses.Add(name);
    record.Set("use", std::move(uses));
}

/// Lets a record X inherit from the record `_For_X` in its folder, if there is one: adds that name to the end of X's `use`.
void JoinByName(Items& items, engine::Problems& problems) {
    constexpr std::string_view mark = "_For_";
    for (const Item& given : items.All()) {
        const std::string name(engine::PathName(given.Stem()));
        if (!IsRecord(given) || !name.starts_with(mark)) continue;
        // Cuts the mark out after the last slash: Levels/_For_X.asset becomes Levels/X.asset.
        const std::string path = std::string(given.path).erase(given.path.rfind('/') + 1, mark.size());
        if (Item* record = items.Find(path)) AddUse(record->data, name);
        else problems.AddAt(given.source, ToText("there is no record \"", name.substr(mark.size()), "\" in this folder"));
    }
}

} // namespace

void FillFrom(Data& own, const Data& base) {
    // A key can name a class: then {Explosion: …} replaces the {Fire: …} of `base`, while {Fire: …} is merged with it.
    const bool hasOwnClass = std::ranges::any_of(own.Members(), NamesClass);
    for (const Data::Member& member : base.Members()) {
        Data* given = own.Find(member.key.Text());
        if (given && given->IsMap() && member.value.IsMap()) FillFrom(*given, member.value);
        else if (!given && !(hasOwnClass && NamesClass(member))) own.Members().push_back(member);
    }
}

void InheritRecords(Items& items, engine::Problems& problems) {
    JoinByName(items, problems);
    Heirs heirs(items, problems);
    for (Item& item : items.All())
        if (IsRecord(item)) heirs.Inherit(item);
    // `heirs` still points into the items but is not used after this. `bases` holds paths instead
    // of pointers, so it outlives the removal.
    items.Remove([](const Item& item) { return IsRecord(item) && engine::PathName(item.path).starts_with('_'); });
}

} // namespace packer
