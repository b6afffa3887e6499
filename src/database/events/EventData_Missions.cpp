/*
 * Lists the members of the records for helpers, drops and mission changes. EventData is named as
 * the base of the events, and void as that of the army member, which is no event. BringsRecruits
 * in EventData_SpawnTakeOverEnemy is worked out from three listed members and so has no entry. The
 * header only declares SkillLabel, so its definition is included here.
 */
#include "database/events/EventData_Missions.h"

#include "core/types/SkillLabel.h"
#include "engine/object/Fields.h"

namespace Vask {

FIELDS(EventData_CallForSupport, EventData, spawningAltitude, spawningAircraftID, spawningAircraftFaction,
       spawningStartPosition, spawningEndPosition)
FIELDS(EventData_DroneSpawn, EventData, aircraftSpawnDbItemID, spawnPosition, followStyle, shootingStyle, distance,
       linkedToPlayerLayerChange, canDodge, dodgeChance, immortal, droneOnHostDeath, wingmanReference)
FIELDS(EventData_DropSpawn, EventData, numberOfDrops, battleAreaRelativeX, skillUnlock, skillLabel, wingmanName,
       skillRank, manipulateSaveGame, skillDisplayId)
FIELDS(EventData_MedalSpawn, EventData, emissionRadius, useCurrentBossPosition, relativeOnScreenPositionX,
       relativeOnScreenPositionY, positionCenter, spawnType, dropBagID)
FIELDS(EventData_MissionDestroy, EventData, forcedHits, targetObjects)
FIELDS(EventData_SpawnAirRaceEnemy, EventData, raceCommand, shootingToggle, missionCounting, newPosition, noSlowDown,
       resetStats)
FIELDS(EventData_ChangeRaceType, EventData, newPlayerRole, instant, startNow)
FIELDS(EventData_SpawnRefuelTarget, EventData, shootingEnabled, refuelSpawnData)
using TakeOverArmyMember = EventData_SpawnTakeOverEnemy::TakeOverArmyMember;
// Listed apart from the event that holds it: armyMembers is a vector of this type, so each element
// has its own spawnID and spawnAmount. The spawnID of the event is a different member with the
// same name.
FIELDS(TakeOverArmyMember, void, spawnID, spawnAmount)
FIELDS(EventData_SpawnTakeOverEnemy, EventData, command, killId, shootingEnabled, spawnType, virtualSpawnData, spawnID,
       spawnConditionType, useStartFx, useConversionFx, spawnStartFx, spawnConversionFx, shootingRate, shootingChance,
       armyOffsetY, armySpacingY, armyMembers, armyRows)
FIELDS(EventData_DefenseMissionChange, EventData, setWaitingTime, bottomLeft, topRight, setNewPauseTimings, minPause,
       maxPause, minDistance, enableShooting, followPlayerAxisX)

} // namespace Vask
