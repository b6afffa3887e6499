/*
 * Describes support flights, drones, drops, medals, races, refuelling, take-overs and defense
 * changes as records for their events. Many members come as a switch and the values that go with
 * it; a switch does not alter its values, so both have to be set. Units are given by Guid or as a
 * SpawnUnitData behind a shared_ptr, which is null until filled. Copying a record copies only that
 * pointer, so both copies then use the same spawn data.
 */
#pragma once

#include "core/types/CoreTypes.h"
#include "core/types/FXPoolDict.h"
#include "core/types/LevelTypes.h"
#include "core/types/MissionTypes.h"
#include "core/types/UnitTypes.h"
#include "core/types/WorldTypes.h"
#include "database/events/EventData.h"
#include "database/levels/SpawnUnitData.h"

#include <memory>
#include <string>
#include <vector>

namespace Vask {

struct DropBag;
// Naming the underlying type lets the enum be used as a member without its list of labels. The
// type has to match the one in the definition.
enum class SkillLabel : std::int32_t;

// Events that bring helpers and drops, or change a running mission.

class AircraftData;

struct EventData_CallForSupport : EventData {
    ALTITUDE_ENUM spawningAltitude = ALTITUDE_ENUM::HIGH;
    Guid<AircraftData> spawningAircraftID;
    FACTION spawningAircraftFaction = FACTION::AXIS;
    Vec2 spawningStartPosition{0, -1};
    Vec2 spawningEndPosition{0, 1};
};

struct EventData_DroneSpawn : EventData {
    Guid<AircraftData> aircraftSpawnDbItemID;
    Vec2 spawnPosition;
    FollowStyle followStyle = FollowStyle::CLOSE;
    ShootingStyle shootingStyle = ShootingStyle::LINKED2LEADER;
    float distance = 0;
    bool linkedToPlayerLayerChange = false;
    bool canDodge = false;
    // Independent of canDodge: in a fresh record the chance is 0.25 although canDodge is false, so
    // a chance above 0 does not show that dodging is on.
    float dodgeChance = 0.25f;
    bool immortal = false;
    DroneOnHostDeath droneOnHostDeath = DroneOnHostDeath::DO_NOTHING;
    WINGMAN_NAME wingmanReference = WINGMAN_NAME::DORRAN_QUILL;
};

struct EventData_DropSpawn : EventData {
    int numberOfDrops = 1;
    std::vector<float> battleAreaRelativeX;
    bool skillUnlock = false;
    SkillLabel skillLabel{};
    WINGMAN_NAME wingmanName = WINGMAN_NAME::DORRAN_QUILL;
    int skillRank = 0;
    bool manipulateSaveGame = false;
    int skillDisplayId = 0;
};

struct EventData_MedalSpawn : EventData {
    float emissionRadius = 1;
    bool useCurrentBossPosition = false;
    float relativeOnScreenPositionX = 0;
    float relativeOnScreenPositionY = 0;
    MoveCenter positionCenter = MoveCenter::BATTLE_AREA;
    DropSpawnType spawnType = DropSpawnType::BOSS_DROP;
    Guid<DropBag> dropBagID;
};

struct EventData_MissionDestroy : EventData {
    int forcedHits = 0;
    int targetObjects = 1;
};

struct EventData_SpawnAirRaceEnemy : EventData {
    RACECOMMAND raceCommand = RACECOMMAND::SPAWN;
    bool shootingToggle = true;
    bool missionCounting = true;
    Vec2 newPosition;
    bool noSlowDown = false;
    bool resetStats = false;
};

struct EventData_ChangeRaceType : EventData {
    PlayerRole newPlayerRole = PlayerRole::Chaser;
    bool instant = false;
    bool startNow = false;
};

struct EventData_SpawnRefuelTarget : EventData {
    bool shootingEnabled = false;
    // shootingEnabled can be true while this is null, so test the pointer itself.
    std::shared_ptr<SpawnUnitData> refuelSpawnData;
};

struct EventData_SpawnTakeOverEnemy : EventData {
    struct TakeOverArmyMember {
        Guid<AircraftData> spawnID;
        int spawnAmount = 0;
    };

    TakeOverCommand command = TakeOverCommand::SPAWN;
    int killId = 0;
    bool shootingEnabled = false;
    TakeOverSpawnType spawnType = TakeOverSpawnType::ENEMY;
    // Decides the answer of BringsRecruits in a fresh record: command and spawnType already start
    // at SPAWN and ENEMY, so filling this turns the answer from false to true. A record that fills
    // just spawnID or armyMembers still gets false.
    std::shared_ptr<SpawnUnitData> virtualSpawnData;
    Guid<AircraftData> spawnID;
    SpawnCondition spawnConditionType = SpawnCondition::DEFAULT;
    bool useStartFx = false;
    bool useConversionFx = false;
    FXPoolDict spawnStartFx{};
    FXPoolDict spawnConversionFx{};
    float shootingRate = 3;
    float shootingChance = 0.3f;
    float armyOffsetY = -0.4f;
    float armySpacingY = 1;
    std::vector<TakeOverArmyMember> armyMembers;
    int armyRows = 2;

    /// Whether the event brings enemies that can be won over.
    bool BringsRecruits() const { return command == TakeOverCommand::SPAWN && spawnType == TakeOverSpawnType::ENEMY && virtualSpawnData; }
};

struct EventData_DefenseMissionChange : EventData {
    bool setWaitingTime = false;
    Vec2 bottomLeft;
    Vec2 topRight;
    bool setNewPauseTimings = false;
    // Both pauses start at 0, so a record that turns on setNewPauseTimings and sets nothing else
    // asks for pauses from 0 to 0.
    float minPause = 0;
    float maxPause = 0;
    float minDistance = 0;
    bool enableShooting = true;
    bool followPlayerAxisX = false;
};

} // namespace Vask
