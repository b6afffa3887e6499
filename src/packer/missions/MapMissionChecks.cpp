/*
 * Checks missions whose goals depend on objects placed on the map or on what the squad can do
 * there. Pick-up, drop and destruction missions compare their required counts with an upper limit
 * of reachable targets, mostly from MissionObjectsOf. The stealth check looks only at the
 * visibility events of the timeline.
 */
#include "database/events/EventData_World.h"
#include "engine/base/Text.h"
#include "packer/MissionCheck.h"

namespace packer {

using namespace Vask;

// Returns how many mission objects on the map the timeline can activate at most. An EventData_MapObjectActivation activates one
// object if its `activationID` is -1. Otherwise it activates `maxAmount` objects with this ID, or all of them if that is 0.
static int MissionObjectsOf(const MissionLevel& level) {
    int placed = 0, woken = 0;
    for (const engine::Data* thing : level.OnMap("SpecialInterestObject")) placed += (*thing)["isMissionObject"].Bool();
    for (const auto* spawn : level.Events<EventData_BackgroundSpawn>()) {
        const bool chooses = spawn->usedState == SpawnState::SELECTED || spawn->usedState == SpawnState::SELECTEDSPECIFIC;
        // Neither number alone is enough: an event that activates 5 out of 3 random objects adds
        // 3.
        if (chooses && spawn->spawnType == BackgroundObjectsType::MISSION_OBJECT) woken += std::min(spawn->activationCount, spawn->inRandomCount);
    }
    for (const auto* action : level.Events<EventData_MapObjectActivation>())
        if (action->actionObjectActivationType == SpecialInterestType::MISSION)
            woken += action->activationID == -1 ? 1 : action->maxAmount > 0 ? action->maxAmount : placed;
    // Several events can activate the same object, so the sum is limited to what is placed. With 5
    // placed, one single activation and one of 3 give 4, while two of 3 give 5 instead of 6.
    return std::min(placed, woken);
}

static void CheckPickUp(const MissionData_PickUp& mission, MissionLevel& level) {
    const int held = MissionObjectsOf(level);
    level.Demand("collectsRequiredEasy", mission.collectsRequiredEasy, held, "activated mission objects");
    level.Demand("collectsRequired", mission.collectsRequired, held, "activated mission objects");
    level.Demand("collectsRequiredHard", mission.collectsRequiredHard, held, "activated mission objects");
}
MISSION_CHECK(CheckPickUp)

static void CheckDrop(const MissionData_Drop& mission, MissionLevel& level) {
    const int held = MissionObjectsOf(level);
    level.Demand("dropsRequiredEasy", mission.dropsRequiredEasy, held, "activated mission objects");
    level.Demand("dropsRequired", mission.dropsRequired, held, "activated mission objects");
    level.Demand("dropsRequiredHard", mission.dropsRequiredHard, held, "activated mission objects");
    if (!level.FliesAt(ALTITUDE_ENUM::LOW)) level.Refuse("dropsRequired", "cargo can only be dropped at the altitude LOW, and the level never flies there");
    // The leading slash makes the whole file name count, so "Crate" isn't satisfied by
    // "BigCrate.prefab".
    const std::string cargo = "/Prefabs/Missions/" + mission.dropName + ".prefab";
    // An empty name is allowed and skips the search.
    if (!mission.dropName.empty() && std::ranges::none_of(level.AllItems().All(), [&](const Item& item) { return item.path.ends_with(cargo); }))
        level.Refuse("dropName", engine::ToText("there is no template Prefabs/Missions/", mission.dropName));
}
MISSION_CHECK(CheckDrop)

static void CheckDestruction(const MissionData_Destruction& mission, MissionLevel& level) {
    const bool areUnits = mission.useGroundUnitsAsTarget;
    // Ground units count as soon as their spawner is on the map, with no event needed. Mission
    // objects must also be activated.
    const int held = areUnits ? int(level.OnMap("GroundUnitSpawner").size()) : MissionObjectsOf(level);
    const char* things = areUnits ? "ground units" : "activated mission objects";
    level.Demand("destroysRequired", mission.destroysRequired, held, things);
    level.Demand("destroysRequiredHard", mission.destroysRequiredHard, held, things);
    level.Demand("destroysRequiredExtreme", mission.destroysRequiredExtreme, held, things);
    // Pairs each value with its field name, so that the refusal points to the difficulty that is
    // wrong.
    for (const auto& [field, hits] : {std::pair("hitsPerTarget", mission.hitsPerTarget), std::pair("hitsPerTargetHard", mission.hitsPerTargetHard),
                                      std::pair("hitsPerTargetExtreme", mission.hitsPerTargetExtreme)})
        if (hits < 1) level.Refuse(field, engine::ToText(field, " is ", hits, ", and a target needs one hit at least"));
}
MISSION_CHECK(CheckDestruction)

// Reports stealth missions in which no event hides the squad. While the squad is not hidden, both sides shoot, and every hit
// raises an alarm.
static void CheckStealth(const MissionData_Stealth&, MissionLevel& level) {
    // Both flags matter. An event that sets visibility to false without the change flag doesn't
    // count as hiding the squad.
    const auto hides = [](const EventData_Visibility* event) { return event->changeStealthMissionVisibility && !event->stealthMissionVisibility; };
    if (std::ranges::none_of(level.Events<EventData_Visibility>(), hides))
        level.Refuse("allowedAlarms", "no EventData_Visibility hides the squad (changeStealthMissionVisibility: true, stealthMissionVisibility: false)");
}
MISSION_CHECK(CheckStealth)

} // namespace packer
