/*
 * Turns event records into calls on the objects of the scrolling map: ground units, mission
 * objectives, map objects and guns. Each Begin reads its record, reaches the background managers
 * through GameController, does its work in one pass and then reports itself finished. Delays are
 * handed over to the objects, so no event here waits for them itself. The static helpers translate
 * a spawn record into the choice that BackgroundObjectsManager takes.
 */
#include "level/events/world/MapEvents.h"

#include "engine/base/Random.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "missions/Mission.h"
#include "missions/MissionManager.h"
#include "weapons/guns/Shooter.h"
#include "weapons/guns/ShootingHandler.h"
#include "world/background/BackgroundObjectsManager.h"
#include "world/background/GroundWeapon.h"
#include "world/background/LevelBackgroundManager.h"
#include "world/background/SpecialInterestObject.h"

namespace Vask {

FIELDS(Event_BackgroundSpawn, LevelEvent)
FIELDS(Event_MapObjectActivation, LevelEvent)
FIELDS(Event_GroundWeaponActivation, LevelEvent)

// ---- ground units and mission objects

static std::optional<Vec3> GroundModifiersOf(const EventData_BackgroundSpawn& spawn) {
    // The flags may be fewer than three; a missing one counts as unused.
    const auto isUsed = [&](std::size_t i) { return i < spawn.usedModifiers.size() && spawn.usedModifiers[i]; };
    const Vec3 given = spawn.groundUnitModifiers;
    // No result means that the units get no modifiers at all. A random start delay prevents this:
    // even without flags, the result is then (1, 1, 0).
    if (!spawn.useRandomStartDelay && (given == Vec3(0) || !(isUsed(0) || isUsed(1) || isUsed(2)))) return {};
    // Unused parts become neutral: 1 for the first two, 0 for the third. Given (2, 3, 5) with
    // flags on, off, on, the result is (2, 1, 5).
    return Vec3(isUsed(0) ? given.x : 1, isUsed(1) ? given.y : 1, isUsed(2) ? given.z : 0);
}

static BackgroundObjectsManager::Choice ChoiceOf(const EventData_BackgroundSpawn& spawn) {
    BackgroundObjectsManager::Choice choice{.activationCount = spawn.activationCount,
                                            .inNext = spawn.inRandomCount,
                                            .offsetY = spawn.activationOffset,
                                            .instantActivation = spawn.cameraIndependentSpawn,
                                            .wantedfaction = spawn.spawnFaction,
                                            .spawnInCam = spawn.allowSpawnInCam,
                                            .groundUnitModifiers = GroundModifiersOf(spawn)};
    // These three stay at the defaults of Choice unless the record asks for them. The IDs count
    // only in the state SELECTEDSPECIFIC, so a list left in a SELECTED record has no effect.
    if (spawn.useFixActivationPosition) choice.activationPosition = spawn.fixActivationPosition;
    if (spawn.usedState == SpawnState::SELECTEDSPECIFIC) choice.specificIDs = spawn.specificIDRange;
    if (spawn.useRandomStartDelay) choice.randomStartDelays = spawn.randomStartDelay;
    return choice;
}

static bool IsMissionActive(const GameController& game) {
    return game.missionManager && game.missionManager->currentMission && game.missionManager->currentMission->state == MissionState::Active;
}

void Event_BackgroundSpawn::Begin() {
    Ref game = GameController::Instance();
    BackgroundObjectsManager& objects = *game->backgroundObjectsManager;
    const bool isGround = record->spawnType == BackgroundObjectsType::GROUND_UNIT;
    // This switch belongs to the shared manager, not to this event. It must be set before the
    // calls below and is reset to false after them, so that it does not carry over to later
    // spawns.
    objects.IgnoreCamera(record->cameraIndependentSpawn);
    switch (record->usedState) {
        case SpawnState::DISABLED:
            objects.DisableSpawn(record->spawnType, record->instantRemoval, !isGround, record->disableFx);
            break;
        case SpawnState::SHOOTING:
            if (isGround) objects.ToggleGroundUnitShooting(record->groundUnitsShooting, true);
            break;
        case SpawnState::SPECIFIC:
            if (!isGround) break;
            for (int id : record->specificIDRange) objects.ActivateSpecificGroundUnits(id, record->activationCount, record->cameraIndependentSpawn);
            break;
        case SpawnState::SELECTED:
        case SpawnState::SELECTEDSPECIFIC:
            // Ground units need no mission, but mission objectives are activated only while the
            // current mission is active. Otherwise the event finishes without doing anything.
            if (isGround) objects.ActivateNextGroundUnits(ChoiceOf(*record));
            else if (IsMissionActive(*game)) objects.ActivateNextMissionObjectives(ChoiceOf(*record));
            break;
    }
    objects.IgnoreCamera(false);
    OnEventFinished(0);
}

// ---- map objects

void Event_MapObjectActivation::Begin() {
    const LevelBackgroundManager& map = *GameController::Instance()->levelBackgroundManager;
    const float delay = record->activationDelay;
    if (record->activationID == -1) {
        ActivateMapObject(map.GetNextSpecificMapObject(record->actionObjectName), delay);
    } else {
        // Each object draws its own delay, so a group need not act in step. With a delay of 1 and
        // a maximum of 3, each starts between 1 and 3.
        for (SpecialInterestObject* mapObject : map.GetNextSpecificMapObjects(record->activationID, record->maxAmount, record->ignoreCam))
            ActivateMapObject(mapObject, record->useRandomActivationDelay ? engine::Random::Play().Float(delay, record->maxActivationDelay) : delay);
    }
    // Passes on the fixed delay, even if objects have drawn longer ones.
    OnEventFinished(delay);
}

void Event_MapObjectActivation::ActivateMapObject(SpecialInterestObject* mapObject, float delay) const {
    // The look-up by name may find nothing; the event then still finishes as usual.
    if (!mapObject) return;
    if (record->forcedActivation) mapObject->object->SetActive(true);
    mapObject->ActivateObjectAction(record->actionObjectActivationType, delay, record->checkVisibilityOnCam);
}

// ---- guns

void Event_GroundWeaponActivation::Begin() {
    const std::vector<Ref<GroundWeapon>>& guns = GameController::Instance()->levelBackgroundManager->groundWeapons;
    for (std::size_t i = 0; i < guns.size(); ++i) {
        if (!guns[i]) continue;
        // The matrix goes by position in `groundWeapons`, and empty places count too. With five
        // guns and the matrix on, off, on, only the second gun is switched off; the last two have
        // no entry and are on.
        const bool isOn = i >= record->groundWeaponMatrix.size() || record->groundWeaponMatrix[i];
        guns[i]->object->SetActive(isOn);
        // A gun that is switched off keeps its former reload time and damage factor.
        if (!isOn) continue;
        ShootingHandler& shooting = *guns[i]->weaponShooter->shootingHandler;
        shooting.reloadExtraTime = record->reloadExtraTime;
        shooting.damageModifier = record->damageModifier;
    }
    OnEventFinished(0);
}

} // namespace Vask
