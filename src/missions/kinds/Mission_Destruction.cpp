/*
 * Runs a mission in which players bomb buildings or ground units until enough are destroyed.
 * Initialize works out the required numbers and makes a bomb for each active player; MapSetup then
 * turns the map's objects into targets with arrows and sensors. Hits come back as events of the
 * mission manager, which move the progress and finally call Succeed. Progress has two forms: a
 * count of destroyed targets if several are required, or a value falling from 1 to 0 if it is a
 * single one.
 */
#include "missions/kinds/Mission_Destruction.h"

#include "audio/PlaySfxOnAwake.h"
#include "core/time/Waits.h"
#include "engine/content/Template.h"
#include "engine/object/Fields.h"
#include "engine/ui/RectTransform.h"
#include "flow/game/GameController.h"
#include "hud/HUDManager.h"
#include "hud/player/NPCAircraftInfoHUD.h"
#include "input/Player.h"
#include "missions/MissionManager.h"
#include "missions/mapobjects/BombingTarget.h"
#include "missions/mapobjects/DroppedBomb.h"
#include "missions/mapobjects/PointingArrowsController.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/contacts/ColliderHandler.h"
#include "units/ground/GroundUnitSpawner.h"
#include "wingmen/WingmanManager.h"
#include "world/background/LevelBackgroundManager.h"
#include "world/background/SpecialInterestObject.h"

namespace Vask {

FIELDS(Mission_Destruction, MapMission)

static constexpr float bombingArrowSize = 2;

// ---- set-up

void Mission_Destruction::Initialize(const MissionData& mData) {
    MapMission::Initialize(mData);
    // Keeps a pointer to the record, not a copy, so the record must outlive the mission. MapSetup
    // and RegisterCallbacks read through it and must therefore run after this line.
    missionData = &dynamic_cast<const MissionData_Destruction&>(mData);
    const MissionData_Destruction& record = *missionData;
    destoyedObjectsRequired = ByDifficulty(record.destroysRequired, record.destroysRequiredHard, record.destroysRequiredExtreme);
    hitsPerObject = ByDifficulty(record.hitsPerTarget, record.hitsPerTargetHard, record.hitsPerTargetExtreme);
    for (const Player* player : WingmanManager::Instance()->GetActivePlayers())
        droppedBombs.push_back(DroppedBomb::MakeFor(player->aircraft.Get(), "Prefabs/Missions/MissionDestruction_Bomb", record.dropDuration, false));
    // With 3 hits per target and 2 players, a target takes 6. This must be settled before
    // MakeTarget passes hitsPerObject on to the targets.
    if (record.setHitsPerPlayer) hitsPerObject *= int(droppedBombs.size());
    SetMissionState(State::Active);
}

void Mission_Destruction::RegisterCallbacks(bool listens) {
    Ref game = GameController::Instance();
    if (!game || !missionManager) return;
    Listen(listens, missionManager->onMissionTargetDestroyed, &Mission_Destruction::OnMissionTargetDestroyed);
    Listen(listens, missionManager->onLevelFinish, &Mission_Destruction::OnLevelFinish);
    Listen(listens, missionManager->onMissionTargetDamaged, &Mission_Destruction::OnMissionTargetDamaged);
    // The value of a bomb is adjusted on a death just where the hits were multiplied by the number
    // of players.
    if (missionData->setHitsPerPlayer) Listen(listens, game->OnPlayerDeath, &Mission_Destruction::UpdateHitValue);
}

void Mission_Destruction::MapSetup() {
    if (missionData->useGroundUnitsAsTarget) {
        // A spawner without a unit still adds a null entry, which keeps the indices in step with
        // mapGroundUnits.
        for (const Ref<GroundUnitSpawner>& spawner : GameController::Instance()->levelBackgroundManager->mapGroundUnits)
            bombingTargets.push_back(spawner && spawner->logicalGroundUnit ? MakeTarget(*spawner) : nullptr);
    } else {
        for (const SpecialInterestObject* building : MissionObjects()) bombingTargets.push_back(MakeTarget(*building->object));
    }
    if (destoyedObjectsRequired > 1) missionManager->SetMissionProgress(destoyedObjects, destoyedObjectsRequired);
    else missionManager->SetMissionProgress(1.0f);
    // With a delay of 0 or less no routine is needed, because MakeTarget switches a ground unit's
    // arrows on at once in that case.
    if (missionData->arrowActivationDelay > 0) missionManager->Start(DelayedArrowActivation());
}

BombingTarget* Mission_Destruction::MakeTarget(SceneObject& building) const {
    const std::optional<Place> place = Prepare(building, engine::ActiveOnly, 1, bombingArrowSize);
    if (!place) return nullptr;
    // Inactive children are included, so that a sound which wakes later also has its anchor on the
    // logic object.
    for (PlaySfxOnAwake* sound : building.GetAllInChildren<PlaySfxOnAwake>(engine::WithInactive)) sound->soundAnchor = place->logicObject;
    auto* target = place->logicObject->Add<BombingTarget>();
    target->Initialize(&building, place->arrows, nullptr, hitsPerObject, missionData->hpBarOffset, missionData->collRadius1, nullptr);
    ShapeSensors(*target);
    return target;
}

// Puts a health display for the unit into the active HUD. The offset loses its z and is raised by
// 1: {0, 0.5, 0} becomes {0, 1.5}.
static NPCAircraftInfoHUD* ShowHealthOf(GroundUnit& unit, Vec3 offset) {
    constexpr float size = 3.5f, seconds = 4;
    Ref hud = GameController::Instance()->hudManager;
    auto* bar = engine::Instantiate(hud->healthBoxTemplate->Root(), hud->activeHUDRect->object)->Get<NPCAircraftInfoHUD>();
    bar->SetupDisplay(unit, Vec2(offset) + Vec2(0, 1), size, seconds, nullptr);
    return bar;
}

// Makes the spawner's ground unit a target for bombs. The sensors that notice players above the unit are on a new child. The
// unit's own colliders are off, so that nobody wastes shots on it.
BombingTarget* Mission_Destruction::MakeTarget(GroundUnitSpawner& spawner) const {
    constexpr float arrowRadius = 2;
    GroundUnit& unit = *spawner.logicalGroundUnit;
    spawner.MarkAsDestructionMissionObject();
    PointingArrowsController* arrows = PointAt(*spawner.object, arrowRadius, bombingArrowSize);
    arrows->Toggle(missionData->arrowActivationDelay <= 0);
    auto* target = SceneObject::Make("LogicObject", unit.object)->Add<BombingTarget>();
    NPCAircraftInfoHUD* bar = missionData->useHpBar ? ShowHealthOf(unit, missionData->hpBarOffset) : nullptr;
    target->Initialize(spawner.object, arrows, bar, hitsPerObject, missionData->hpBarOffset, missionData->collRadius1, &unit);
    ShapeSensors(*target);
    // Links the unit back to its target, while the target received the unit in Initialize.
    unit.missionProperty = target;
    return target;
}

// Call this after the target's Initialize, because it expects a first sensor to be there. The
// optional second one is appended, which is why back() then refers to it.
void Mission_Destruction::ShapeSensors(const BombingTarget& target) const {
    ColliderHandler& sensors = *target.colliderHandler;
    sensors.Colliders.front()->mainCollider = missionData->collOffset1;
    if (!missionData->useSecondCol) return;
    sensors.AddAndInitializeSimpleCollider(ColliderType::SENSOR_PLAYER, missionData->collRadius2, nullptr);
    sensors.Colliders.back()->mainCollider = missionData->collOffset2;
}

Routine Mission_Destruction::DelayedArrowActivation() {
    co_await WaitOn(VaskTime::gameplayAndFX, missionData->arrowActivationDelay);
    // The mission may have ended during the wait, and arrows must not come back after
    // ToggleArrows(false).
    if (state == State::Active) ToggleArrows(true);
}

void Mission_Destruction::ToggleArrows(bool areShown) const {
    for (const Ref<BombingTarget>& target : bombingTargets)
        if (target && target->arrows) target->arrows->Toggle(areShown);
}

// ---- hits

void Mission_Destruction::OnMissionTargetDamaged() {
    // Applies to the form with a single required target. The second check keeps the progress from
    // falling below 0: with 6 hits needed, the second hit gives 1 - 2/6 = 0.67, the sixth gives 0,
    // and further ones are ignored.
    if (destoyedObjectsRequired != 1 || hitsProgress >= hitsPerObject) return;
    ++hitsProgress;
    missionManager->SetMissionProgress(1 - float(hitsProgress) / float(hitsPerObject));
}

void Mission_Destruction::OnMissionTargetDestroyed() {
    ++destoyedObjects;
    // These values are stored even if a single target is required, where the count isn't sent
    // through SetMissionProgress.
    missionManager->missionProgressInfo.currentValue = float(destoyedObjects);
    missionManager->missionProgressInfo.targetValue = float(destoyedObjectsRequired);
    if (destoyedObjectsRequired > 1) missionManager->SetMissionProgress(destoyedObjects, destoyedObjectsRequired);
    if (destoyedObjects < destoyedObjectsRequired) return;
    Succeed();
    ToggleArrows(false);            // because no bomb falls on the other targets any more
}

void Mission_Destruction::OnLevelFinish() {
    Fail();
    ToggleArrows(false);
}

// Makes the bombs of living players count more, to make up for players who will not come back.
void Mission_Destruction::UpdateHitValue(Aircraft*) {
    const int living = WingmanManager::Instance()->GetLivingPlayerCount();
    // While extra lives remain, a dead player may return, so the values stay. The check for 0
    // living players prevents a division by zero.
    if (GameController::Instance()->availablePlayerExtraLives != 0 || living == 0) return;
    // droppedBombs still has an entry for each player who started. 4 players with 2 living give 2;
    // 3 with 2 living give 1.5, rounded to 2; 4 with 3 living give 1.33, rounded to 1. The result
    // replaces the old value and doesn't build up over several deaths.
    for (const Ref<DroppedBomb>& bomb : droppedBombs)
        if (bomb) bomb->currentHitValue = int(engine::RoundHalfEven(float(droppedBombs.size()) / float(living)));
}

void Mission_Destruction::ForcedDestruction(int hits, int targets) {
    if (destoyedObjects >= destoyedObjectsRequired) return;
    // The limit counts list entries, including null ones. With 3 targets asked for and the second
    // entry null, two targets are hit. A number beyond the list's size is cut down to it.
    for (int i = 0; i < std::min(targets, int(bombingTargets.size())); ++i)
        if (const Ref<BombingTarget>& target = bombingTargets[std::size_t(i)]) target->Hit(hits);
}

} // namespace Vask
