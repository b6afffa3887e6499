/*
 * Passes orders from the records of a level's timeline to the race, refuelling or take-over
 * mission that is running. The mission is looked up by its type when an order needs it, and a
 * mismatch yields null, so the order is dropped while the event still reports its end. Orders are
 * carried out within Begin, except for the rival's arrival, which a routine delays until the
 * screen is clear.
 */
#include "level/events/units/AirMissionEvents.h"

#include "missions/kinds/Mission_AirRace.h"
#include "missions/kinds/Mission_AirRefuel.h"
#include "missions/kinds/Mission_TakeOver.h"
#include "story/cutscenes/CinematicBarsController.h"
#include "units/drones/ArmyMemberController.h"
#include "units/pools/AircraftPool.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/ALTITUDE.h"

namespace Vask {

FIELDS(Event_SpawnAirRaceEnemy, LevelEvent)
FIELDS(Event_ChangeRaceType, LevelEvent)
FIELDS(Event_SpawnRefuelTarget, LevelEvent)
FIELDS(Event_SpawnTakeOverEnemy, LevelEvent)

void Event_SpawnAirRaceEnemy::Begin() {
    auto* race = Mission::Current<Mission_AirRace>();
    if (!race) return OnEventFinished(0);
    switch (record->raceCommand) {
        // Returns instead of breaking, because SpawnInSight reports the end itself. The call below
        // the switch would report it while the routine still waits for the bars.
        case RACECOMMAND::SPAWN: Start(SpawnInSight()); return;
        case RACECOMMAND::TOGGLE_SHOOTING: race->ToggleShooting(record->shootingToggle); break;
        case RACECOMMAND::COUNT_FOR_MISSION: race->SetMissionCounting(record->missionCounting, record->noSlowDown); break;
        case RACECOMMAND::UPDATE_ALTITUDE: race->UpdateAltitude(); break;
        case RACECOMMAND::UPDATE_POSITION: race->ChangePosition(record->newPosition, record->resetStats); break;
    }
    OnEventFinished(0);
}

Routine Event_SpawnAirRaceEnemy::SpawnInSight() {
    const auto isCovered = [bars = CinematicBarsController::OfLevel()] { return bars && bars->CurrentlyCovering(); };
    if (isCovered()) FinishForLevelexecution(0);    // lets the timeline reach an event that removes the bars
    while (isCovered()) co_await NextFrame();
    Mission::Current<Mission_AirRace>()->SpawnRaceEnemy();
    OnEventFinished(0);
}

void Event_ChangeRaceType::Begin() {
    if (Mission::Current<Mission_AirRace>()) Mission_AirRace::ModifyMission(record->newPlayerRole, record->instant, !record->startNow);
    OnEventFinished(0);
}

void Event_SpawnRefuelTarget::Begin() {
    auto* mission = Mission::Current<Mission_AirRefuel>();
    if (mission && record->refuelSpawnData) mission->SpawnTarget(*record->refuelSpawnData, record->shootingEnabled);
    OnEventFinished(0);
}

void Event_SpawnTakeOverEnemy::Begin() {
    // Reports the end first, since nothing below waits and the branches leave by different
    // returns.
    OnEventFinished(0);
    Ref army = ArmyMemberController::Instance();
    if (record->command == TakeOverCommand::KILL) return army->Kill(record->killId);
    if (record->command == TakeOverCommand::GHOSTIFY) return army->ConvertToGhost(record->killId);
    if (record->spawnType == TakeOverSpawnType::ENEMY) return SpawnRecruits();
    // A spawnAmount of 3 makes three separate requests for the same ID; 0 or less makes none.
    for (const auto& member : record->armyMembers)
        for (int i = 0; i < member.spawnAmount; ++i) SpawnArmyMember(member.spawnID);
}

void Event_SpawnTakeOverEnemy::SpawnRecruits() const {
    auto* mission = Mission::Current<Mission_TakeOver>();
    if (!mission) engine::LogError("Wrong Mission");
    else if (mission->state != MissionState::Succeeded) mission->SpawnTarget(*record);
}

void Event_SpawnTakeOverEnemy::SpawnArmyMember(std::string_view id) {
    Ref pool = AircraftPool::Instance();
    Aircraft* member = pool->GetArmyMember(id);
    // Without an aircraft for this ID, the request is skipped and the loop in Begin goes on with
    // the next one.
    if (!member) return;
    // The new member takes the altitude at which the formation flies at this moment. It is set up
    // before its life begins, and enlisted last, so the army receives a finished aircraft.
    member->Initialize({.faction = FACTION::PLAYER, .aircraftData = *pool->TranslateAircraftID(member->dbID),
                        .altitude = ALTITUDE::GetEnumFromAltitude(WingmanManager::Instance()->FormationAltitude()), .dropScore = 1});
    member->BeginLife({.part = NewLife::Part::Bystander});
    ArmyMemberController::Instance()->EnlistToArmy(member, true);
}

} // namespace Vask
