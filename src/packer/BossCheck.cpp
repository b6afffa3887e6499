/*
 * Compares the record of each boss with its template and with what the boss's own code says it
 * needs. CheckBosses finds the template for a record, and a BossCheck builds its objects and goes
 * through the difficulties: first the fight as a whole, then its phases, and within these the
 * parts, guns, flight paths and shooting patterns. Faults are collected through Refuse and do not
 * stop the other checks, except where a later check would build on what is wrong.
 */
#include "packer/BossCheck.h"

#include "bosses/common/Boss.h"
#include "bosses/common/ShootingPatternList.h"
#include "engine/base/Text.h"
#include "engine/content/ObjectBuilder.h"
#include "engine/object/ClassInfo.h"
#include "engine/object/Scene.h"
#include "engine/object/SceneObject.h"
#include "packer/LevelCheck.h"

namespace packer {

using engine::Data;
using engine::ToText;

namespace {

/// Makes the objects of a template without loading the assets that they refer to.
class BareBuilder : public engine::ObjectBuilder {
public:
    using ObjectBuilder::ObjectBuilder;

protected:
    // Left empty, so that a field which refers to an asset or a template keeps the value that it
    // was constructed with.
    void ReadAsset(const Data&, const engine::FieldType&, void*) override {}
    void ReadTemplate(const Data&, const engine::FieldType&, void*) override {}
};

/// Returns whether the data has this word as a key or a text, at any depth.
bool Mentions(const Data& data, std::string_view word) {
    return data.Text() == word || std::ranges::any_of(data, [&](const Data& item) { return Mentions(item, word); }) ||
           std::ranges::any_of(data.Members(), [&](const Data::Member& member) { return member.key.Text() == word || Mentions(member.value, word); });
}

// Follows the uses of an item down to its animation clips and searches their events. It does not
// enter other templates, so an event that only a clip of another template raises does not count.
// The uses must have been filled in before.
bool Raises(const Item& item, std::string_view event) {
    if (item.className == "AnimationClip") return Mentions(item.data["events"], event);
    return std::ranges::any_of(item.uses, [&](const Item* used) { return used->className != "Template" && Raises(*used, event); });
}

// Checks one record against one template. It keeps references to both and to the lists, so these
// must outlive it.
class BossCheck {
public:
    BossCheck(const Item& record, const Item& prefab, Items& items, engine::Problems& problems)
        : record(record), prefab(prefab), items(items), problems(problems), scene(engine::Scene::MakePattern(prefab.path)) {
        BareBuilder(*scene).Build({&prefab.data, 1});
        top = scene->Roots().First();
    }

    void Run() {
        const std::vector<Vask::Boss*> bosses = top->GetAll<Vask::Boss>();
        for (const Data& difficulty : record.data["bossDifficulties"]) {
            Vask::GameDifficulty level = Vask::GameDifficulty::EASY;
            engine::FromName(difficulty["gameDifficulty"].Text(), level);
            // A single boss component serves all difficulties, whatever its own one says. If there
            // are several, the first with the right difficulty is taken.
            const auto found = bosses.size() == 1 ? bosses.begin() : std::ranges::find(bosses, level, &Vask::Boss::bossDifficulty);
            if (found == bosses.end()) return Refuse(record.data["prefabPath"], ToText("has no boss component for ", engine::NameOf(level), " on the top object of its template"));
            (*found)->currentGameDifficulty = level;
            // The component has been set to this difficulty by now, so the boss's code answers the
            // questions of the check for this one.
            CheckFight(**found, difficulty["phases"]);
        }
    }

private:
    // Reports each fault once, even if it is there on several difficulties.
    void Refuse(const Data& where, const std::string& what) {
        // The text decides what is a repetition, not the place, so the same words about two places
        // are told once. Data without a line of its own, such as an entry that is absent, is
        // reported at the template's path instead.
        if (said.insert(what).second) problems.Add(where.line > 0 ? where : record.data["prefabPath"], ToText("the boss ", what));
    }

    void DemandPart(const Data& path) {
        if (!top->Find(path.Text())) Refuse(path, ToText("has no part \"", path.Text(), "\"; write its whole path below the top object"));
    }

    void CheckFight(const Vask::Boss& boss, const Data& phases) {
        const Vask::BossNeeds needs = boss.Needs();
        // A boss that lists no phases accepts any number of them. For the others, the counts must
        // match before the loop below, which uses the same index for both lists.
        if (!needs.phases.empty() && needs.phases.size() != phases.Count()) return Refuse(phases, ToText("needs ", needs.phases.size(), " phases"));
        for (std::size_t i = 0; i < phases.Count(); ++i)
            CheckPhase(boss, int(i), phases.Items()[i], needs.phases.empty() ? Vask::BossNeeds::Phase() : needs.phases[i]);
        for (const std::string& part : needs.parts) DemandPart(part);
        // Searches the written data and not the built object, because there a field that was left
        // out would merely show its default. One component of the boss's class with the field is
        // enough.
        for (const std::string& field : needs.fields)
            if (std::ranges::none_of(prefab.data["components"], [&](const Data& component) { return component[boss.Class().name].Find(field); }))
                Refuse(prefab.data["components"], ToText("needs a value for its field ", field));
        for (const std::string& event : needs.clipEvents)
            if (!Raises(prefab, event)) Refuse(prefab.data["components"], ToText("waits for ", event, ", which none of its clips raises"));
    }

    void CheckPhase(const Vask::Boss& boss, int index, const Data& phase, const Vask::BossNeeds::Phase& needs) {
        const Data &spots = phase["weakSpotData"], &guns = phase["_weaponSlotData"], &ways = phase["flightVariantIDs"];
        const auto demand = [&](const Data& list, int least, const char* things) {
            if (int(list.Count()) < least) Refuse(phase, ToText("needs ", least, " ", things, " in phase ", index));
        };
        demand(spots, needs.weakSpots, "weak spots");
        demand(guns, needs.guns, "guns");
        demand(ways, needs.ways, "flight paths");
        // A slot is found by the slotIndex that a gun carries, not by the gun's position in the
        // list.
        for (const int slot : needs.slots)
            if (std::ranges::none_of(guns, [&](const Data& gun) { return gun["slotIndex"].Integer() == slot; }))
                Refuse(phase, ToText("needs a gun in slot ", slot, " of phase ", index));

        for (const Data& spot : spots) {
            DemandPart(spot["localPath"]);
            if (spot["localPath"].Text().empty()) Refuse(spot, "has a weak spot that names no part");
            // Here the number is a position in the list of guns: with 3 guns, 0 to 2 are valid.
            // The cast turns a negative number into a huge one, so that -1 is refused as well.
            for (const Data& gun : spot["weaponSlotIndexes"])
                if (std::size_t(gun.Integer()) >= guns.Count()) Refuse(gun, ToText("has no gun ", gun.Integer(), " in phase ", index));
        }
        for (const Data& gun : guns) DemandPart(gun["weaponSlotRelativeAnchor"]);
        for (const Data& circle : phase["colliderData"]["colliderSketches"]) DemandPart(circle["mainColliderAnchorPath"]);
        for (const Data& hidden : phase["inactivePhaseObjects"]) DemandPart(hidden);
        CheckWaysOf(phase["flightTypeDBItemIDs"], ways);
        CheckPatterns(boss, index, phase, needs.patterns);
    }

    // The lists belong together by position: way 0 must be in record 0, way 1 in record 1. What
    // the longer list has beyond the shorter one is not compared. A record that is not found gives
    // no message here.
    void CheckWaysOf(const Data& records, const Data& ways) {
        for (std::size_t i = 0; i < std::min(records.Count(), ways.Count()); ++i)
            for (const Item* paths : items.Find(records.Items()[i].Text(), typeid(engine::Asset), record.package).found)
                if (const Data& way = ways.Items()[i]; !std::ranges::count(WaysOf(*paths), way.Text())) Refuse(way, ToText("has no flight path \"", way.Text(), "\""));
    }

    void CheckPatterns(const Vask::Boss& boss, int index, const Data& phase, bool areNeeded) {
        const Vask::ShootingPatternList* list = boss.GetShootingPatternList(index);
        if (!list && areNeeded) Refuse(phase, ToText("needs a ShootingPatternList for phase ", index, " from difficulty 0 on"));
        if (!list) return;
        const std::size_t guns = phase["_weaponSlotData"].Count();
        // A count of 0 or less sets no demand on the number of guns.
        if (list->weaponsCount > 0 && std::size_t(list->weaponsCount) != guns)
            Refuse(phase, ToText("has ", guns, " guns in phase ", index, ", but patterns for ", list->weaponsCount));
        // Signals count from 0, so a boss with 2 signal names accepts 0 and 1. A negative number
        // passes, too.
        const int signals = int(boss.specialSignalNames().size());
        for (const Vask::ShootingPattern& pattern : list->shootingPatterns)
            for (const Vask::ShootingPatternSegment& segment : pattern.shootingPatternSegments)
                if (segment.specialSignal >= signals) Refuse(phase, ToText("has no signal ", segment.specialSignal, ", which a pattern of phase ", index, " sends"));
    }

    const Item &record, &prefab;
    Items& items;
    engine::Problems& problems;
    std::unique_ptr<engine::Scene> scene;
    // Belongs to the scene above and is valid only as long as that exists.
    engine::SceneObject* top = nullptr;
    std::set<std::string> said;
};

} // namespace

void CheckBosses(Items& items, engine::Problems& problems) {
    for (const Item& record : items.All()) {
        if (record.className != "BossData" || record.data["bossDifficulties"].Count() == 0) continue;
        const Data& path = record.data["prefabPath"];
        // The record gives the path below a Resource folder, without the ending: "Bosses/Crab"
        // fits an item whose path ends in "/Resource/Bosses/Crab.prefab". The slash in front makes
        // sure that the folder's whole name matches.
        const std::string ending = "/Resource/" + path.Text() + ".prefab";
        const auto prefab = std::ranges::find_if(items.All(), [&](const Item& item) { return item.path.ends_with(ending); });
        // If the path is absent, it has no place in the file to point at, so the whole record is
        // named.
        if (prefab == items.All().end()) problems.Add(path.IsNone() ? record.data : path, ToText("there is no template \"", path.Text(), "\" for the boss"));
        else BossCheck(record, *prefab, items, problems).Run();
    }
}

} // namespace packer
