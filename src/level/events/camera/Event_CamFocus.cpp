/*
 * Finds the object that a focus record describes and sends the camera there. FindTarget chooses
 * the search by `focusType` and also tells whether the object belongs to the map, which decides
 * the camera method that Begin calls. PlaceOf uses the same search to report a position, but takes
 * another way for ground units, because finding those through FindTarget activates them.
 */
#include "level/events/camera/Event_CamFocus.h"

#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "missions/Mission.h"
#include "missions/MissionManager.h"
#include "missions/kinds/Mission_AirRace.h"
#include "missions/kinds/Mission_AirRefuel.h"
#include "missions/kinds/Mission_Defense.h"
#include "missions/mapobjects/FocusObjectGameplayRepresentation.h"
#include "story/cutscenes/ComicStripArea.h"
#include "story/cutscenes/CutsceneHandler.h"
#include "units/drones/ArmyMemberController.h"
#include "units/ground/GroundUnitSpawner.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "units/pools/BossPreloader.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"
#include "world/background/BackgroundObjectsManager.h"
#include "world/background/LevelBackgroundLooper.h"
#include "world/background/LevelBackgroundManager.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"

namespace Vask {

FIELDS(Event_CamFocus, LevelEvent)

namespace {

// The result of a search. A null `object` means that there is no target; `isOnMap` makes Begin use
// the camera's methods for background objects.
struct FocusTarget {
    SceneObject* object = nullptr;
    bool isOnMap = false;
};

// Passes null on, so that a search without a result ends as a missing target instead of a crash.
SceneObject* ObjectOf(const Component* component) { return component ? component->object : nullptr; }

SceneObject* LastSkyObject(const LevelBackgroundManager& background, std::string_view name) {
    // The loop does not stop at a match, so of several objects with this name the last in the list
    // wins.
    SceneObject* last = nullptr;
    for (const Ref<SceneObject>& skyObject : background.activeSkyObjects)
        if (skyObject && skyObject->name.Text() == name) last = skyObject.Get();
    return last;
}

GroundUnitSpawner* FindSpawner(const GameController& game, const EventData_CamFocus& focus) {
    // An ID of 0 stands for no specific unit, and the BackgroundObjectsManager chooses.
    if (focus.specificGroundUnitID == 0) return game.backgroundObjectsManager->GetNextActivatedGroundUnit(focus.focusPermanentUnits, focus.focusIndex);
    int passed = 0;
    // `passed` counts only spawners with the right ID, because && stops before it for the others.
    // With `focusIndex` 1, the first match compares 0 and goes on, and the second compares 1 and
    // is returned. An index beyond the last match gives null.
    for (const Ref<GroundUnitSpawner>& spawner : game.levelBackgroundManager->mapGroundUnits)
        if (spawner && spawner->spawnerConfiguration.specificID == focus.specificGroundUnitID && passed++ == focus.focusIndex) return spawner.Get();
    return nullptr;
}

// Activates the ground unit that the camera will show, even if the map has not scrolled close to it yet, and returns its object.
SceneObject* WakeGroundUnit(const GameController& game, const EventData_CamFocus& focus) {
    GroundUnitSpawner* spawner = FindSpawner(game, focus);
    if (!spawner) return nullptr;
    game.backgroundObjectsManager->ForceGroundUnitActivation(spawner);
    spawner->Activate();
    // The unit is looked up only after the activation and may still be null, in which case there
    // is no target. Otherwise it gets one LateTick before the camera receives its object.
    if (spawner->logicalGroundUnit) spawner->logicalGroundUnit->LateTick();
    return ObjectOf(spawner->logicalGroundUnit.Get());
}

// Chooses by the type of the current mission. Only the objects of PickUp, Destruction and Drop
// count as lying on the map. Without a mission, or with a type not listed here, there is no
// target.
FocusTarget MissionTarget(const GameController& game) {
    Ref<Mission> mission = game.missionManager->currentMission;
    if (!mission) return {};
    switch (mission->missionType) {
        case MissionType::AceFight: return {BossPreloader::Instance()->GetBossForFocus()};
        case MissionType::AirRace: return {ObjectOf((*Mission_AirRace::enemy).Get())};
        case MissionType::AirRefuel: return {ObjectOf(Mission_AirRefuel::GetClosestActiveTargetAircraft(BattleArea::Instance()->object->Position()))};
        case MissionType::Defense: {
            const Ref<Aircraft> fosterling = *Mission_Defense::fosterling;
            // An aircraft that is dead or gone is no target, even while the reference to it is
            // still set.
            return {fosterling && !fosterling->alreadyDeadOrGone ? fosterling->object : nullptr};
        }
        case MissionType::PickUp:
        case MissionType::Destruction:
        case MissionType::Drop: return {game.backgroundObjectsManager->GetNextActivatedMissionObject(), true};
        default: return {};
    }
}

// Has a side effect for GROUND_UNIT, where WakeGroundUnit activates the unit. Code that only wants
// to look must handle that type itself, as PlaceOf does.
FocusTarget FindTarget(const EventData_CamFocus& focus) {
    using enum FocusObjectType;
    const GameController& game = *GameController::Instance();
    const ActiveBattleParticipants& participants = *game.activeBattleParticipants;
    const Ref<ArmyMemberController> army = game.armyMemberController;
    switch (focus.focusType) {
        case MAP_OBJ: return {ObjectOf(game.levelBackgroundManager->GetNextCamFocusObject(focus.focusObjectName)), true};
        case SKY_OBJ: return {LastSkyObject(*game.levelBackgroundManager, focus.skyObjectName)};
        case CUTSCENE_OBJ: return {game.currentCutsceneHandler ? game.currentCutsceneHandler->FocusActor(focus.actorID) : nullptr};
        case PLAYER: return {ObjectOf(WingmanManager::Instance()->leader.Get())};
        case WINGMAN: return {ObjectOf(WingmanManager::Instance()->GetWingman(focus.wingmanID, false))};
        case BOSS: return {BossPreloader::Instance()->GetBossForFocus()};
        case BATTLE_AREA: return {CameraSystem::Instance()->BattleAreaFocusAnchor.Get()};
        case SPAWN: return {ObjectOf(participants.lastAddedAircraft.Get())};
        case GROUND_UNIT: return {WakeGroundUnit(game, focus), true};
        case MISSION_OBJ: return MissionTarget(game);
        case COMIC_STRIP: return {ComicStripArea::Instance()->GetActiveComicTransform()};
        case ARMY: return {army && army->armyMover ? army->armyMover->transform() : nullptr};
        case SPECIFIC_SPAWN: return {ObjectOf(participants.GetSpecificAircraftOnScreen(focus.specificAircraftID, focus.specificAircraftIndex))};
    }
    // Reached only by a `focusType` that matches no case, such as a bad number in a record.
    return {};
}

} // namespace

std::optional<Vec3> Event_CamFocus::PlaceOf(const EventData_CamFocus& focus) {
    const bool isGroundUnit = focus.focusType == FocusObjectType::GROUND_UNIT;
    // Takes the spawner's own object, because its unit may not exist before the activation.
    const SceneObject* target = isGroundUnit ? ObjectOf(FindSpawner(*GameController::Instance(), focus)) : FindTarget(focus).object;
    if (!target) return {};
    // A ground unit's spawner has a position on the map, and all other targets have one in the battle.
    return isGroundUnit ? LevelBackgroundLooper::PlaceInBattle(target->Position()) : target->Position();
}

void Event_CamFocus::Begin() {
    const EventData_CamFocus& focus = *record;
    // Comes before the search, so that the event also ends when there is no target and Begin
    // returns early.
    OnEventFinished(focus.eventDuration);
    const auto [target, isOnMap] = FindTarget(focus);
    if (!target) return;

    constexpr float forEver = -1;
    const float move = focus.eventTransitionIn, back = focus.eventTransitionOut;
    // The time to follow is what the two moves leave of the duration: 5 seconds with moves of 1
    // and 1.5 leave 2.5. If the moves take longer than the event, it is 0, since a negative time
    // would mean staying for good.
    const float follow = focus.focusReturn ? std::max(0.0f, focus.eventDuration - (move + back)) : forEver;
    const bool enslave = focus.enslaveBattleAreaToGameCameraPosition;
    Ref camera = CameraSystem::Instance();
    // The four calls differ in what they accept: `forcedUpwards` matters only for targets on the
    // map, and FocusWithAnchor takes no `focusOffset`.
    if (isOnMap && focus.focusWithAnchor) camera->FocusBackgroundObjectWithAnchor(target, move, follow, back, focus.focusOffset, enslave, focus.forcedUpwards);
    else if (isOnMap) camera->FocusBackgroundObject(target, move, follow, back, focus.focusOffset, enslave, focus.forcedUpwards);
    else if (focus.focusWithAnchor) camera->FocusWithAnchor(target, move, follow, back, enslave);
    else camera->Focus(target, move, follow, back, enslave, focus.focusOffset);
}

} // namespace Vask
