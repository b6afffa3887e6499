/*
 * Checks air races, refuelling and takeover missions against the events of their level. Each check
 * counts what the timeline brings in and refuses goals that this can't meet. The latter two share
 * DemandAircraft, which compares one count with the goals of all three difficulties.
 */
#include "packer/MissionCheck.h"

#include "core/constants/Missions.h"
#include "database/events/EventData_Missions.h"

namespace packer {

// A template, so that any mission record with these three field names can use it.
template<class Record>
static void DemandAircraft(const Record& mission, MissionLevel& level, int held, std::string_view things) {
    level.Demand("requiredAircraftCountEasy", mission.requiredAircraftCountEasy, held, things);
    level.Demand("requiredAircraftCount", mission.requiredAircraftCount, held, things);
    level.Demand("requiredAircraftCountHard", mission.requiredAircraftCountHard, held, things);
}

static void CheckAirRace(const Vask::MissionData_AirRace& mission, MissionLevel& level) {
    const auto orders = level.Events<Vask::EventData_SpawnAirRaceEnemy>();
    if (mission.enemyID.empty()) level.Refuse("enemyID", "it names no rival");
    // Other race commands don't count: without a SPAWN the rival never enters.
    if (!std::ranges::count(orders, Vask::RACECOMMAND::SPAWN, &Vask::EventData_SpawnAirRaceEnemy::raceCommand))
        level.Refuse("enemyID", "no EventData_SpawnAirRaceEnemy brings the rival in");
    if (!level.FliesAt(mission.enemyAltitude)) level.Refuse("enemyAltitude", "the players never fly at the rival's altitude");
}
MISSION_CHECK(CheckAirRace)

static void CheckAirRefuel(const Vask::MissionData_AirRefuel& mission, MissionLevel& level) {
    if (mission.targetAircraftID.empty()) level.Refuse("targetAircraftID", "it names no aircraft to refuel");
    if (mission.hp <= 0) level.Refuse("hp", "the aircraft to refuel have no health");
    const auto come = std::ranges::count_if(level.Events<Vask::EventData_SpawnRefuelTarget>(), [](const auto* event) { return bool(event->refuelSpawnData); });
    // Events without spawn data bring nothing. The pool limits the rest, so more events than
    // TARGET_POOLING_AMOUNT don't raise the count.
    DemandAircraft(mission, level, std::min(int(come), Vask::GameConstants::Missions::TARGET_POOLING_AMOUNT), "aircraft to refuel");
}
MISSION_CHECK(CheckAirRefuel)

static void CheckTakeOver(const Vask::MissionData_TakeOver& mission, MissionLevel& level) {
    // Adds up aircraft, not events, since one event can bring several recruits.
    int recruits = 0;
    for (const auto* event : level.Events<Vask::EventData_SpawnTakeOverEnemy>())
        if (event->BringsRecruits()) recruits += event->virtualSpawnData->GetAircraftCount(-1);
    DemandAircraft(mission, level, recruits, "aircraft to win over");
}
MISSION_CHECK(CheckTakeOver)

} // namespace packer
