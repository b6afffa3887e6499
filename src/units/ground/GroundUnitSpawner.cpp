/*
 * Gives a ground unit its place on the map and runs its lives there. Init makes a hidden unit that
 * fights and a mirror copied from it, both under one container, so that moving the spawner moves
 * both. Activate and Deactivate switch the pair on and off, and UpdateMe wakes and moves it while
 * it is in view. When the unit dies, routines play the explosion and put a wreck in the mirror's
 * place. Death sets `noUnit` but leaves `isActive` as it is, and the next Activate makes a new
 * pair.
 */
#include "units/ground/GroundUnitSpawner.h"

#include "audio/Sounds.h"
#include "content/ResourceUtil.h"
#include "core/VaskUtil.h"
#include "core/time/VaskTime.h"
#include "core/types/SkillTypes.h"
#include "core/types/SoundFxLabel.h"
#include "core/update/UpdateManager.h"
#include "database/units/GroundUnitData.h"
#include "engine/animation/Animator.h"
#include "engine/content/Template.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Fields.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/ui/RectTransform.h"
#include "flow/game/GameController.h"
#include "hud/HUDManager.h"
#include "hud/player/NPCAircraftInfoHUD.h"
#include "motion/FrameAnimator.h"
#include "skills/debuffs/DebuffHandler.h"
#include "story/cutscenes/SkipHandler.h"
#include "units/contacts/ColliderHandler.h"
#include "units/ground/GhostGameObject.h"
#include "units/health/HealthHandler.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/Weapon.h"
#include "weapons/guns/WeaponHandler.h"
#include "weapons/guns/WeaponSlot.h"
#include "world/background/LevelBackgroundLooper.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"
#include "world/effects/EffectsPool.h"
#include "world/layers/LayerManager.h"

namespace Vask {

using engine::WithInactive;

FIELDS(GroundUnitSpawnerConfiguration, void, unitData, faction, unitType, specificID, modifiers, sortingLayer, sortingModifier, mirrored,
       ghostbuster, configShowHealth, configHealthBarOffset, movementTargetPosition, motionSpeed, animationSpeedStanding,
       animationSpeedMoving, stayAtPosition, stayVisible, forcedRespawn, configEnableAtStart, configResetHealth, configStayDestroyed,
       configStayVisible, configAlwaysShoot, groundUnitDBID, asAircraft, altitudeAsAircraft)
FIELDS(GroundUnitSpawner, UpdateBaseMono, spawnerConfiguration, wakeSound, groundUnitContainer)

static void RaiseOrders(const SceneObject& look, int change) {
    // Adds to the orders instead of setting them, so that the parts stay sorted among themselves:
    // with a change of 10, orders 0 and 3 become 10 and 13. A second call adds again.
    for (engine::Renderer* renderer : look.GetAllInChildren<engine::Renderer>(WithInactive)) renderer->sortingOrder += change;
}

// Destroys all components of a type on this object and its children. Disables them first, because destroyed components run until
// the frame ends. Otherwise an animator could move the unit's guns once more, and they would fire from that place for good.
template<class Part>
static void DestroyAll(const SceneObject& below) {
    for (Part* part : below.GetAllInChildren<Part>(WithInactive)) {
        part->SetEnabled(false);
        engine::Destroy(part);
    }
}

// ---- set-up

void GroundUnitSpawner::OnCreate() { UpdateManager::RegisterWhenAvaliable(this, UpdateType::UPDATE, UpdateCategory::System, true); }

GroundUnitData* GroundUnitSpawner::SpawnedGroundUnitData() const { return spawnerConfiguration.unitData.Get(); }

// Makes a bare unit for show, without an Initialize call or a mirror, and leaves `noUnit` alone.
// SpawnGroundUnit later clears the container and starts afresh, so nothing done to this unit
// lasts.
void GroundUnitSpawner::InitializeSpawner(const GroundUnitSpawnerConfiguration& config) {
    spawnerConfiguration = config;
    SetupGroundUnitContainer();
    logicalGroundUnit = InstantiateUnit();
    if (!logicalGroundUnit) return;
    RaiseOrders(*logicalGroundUnit->object, config.sortingModifier);
    logicalGroundUnit->specificID = config.specificID;
}

// Runs again for each new unit, but makes the container and the anchor only if they are missing.
// The negative x scale flips everything below the container, so unit, mirror and wreck match.
void GroundUnitSpawner::SetupGroundUnitContainer() {
    if (!groundUnitContainer) groundUnitContainer = SceneObject::Make("GroundUnitContainer", object);
    if (spawnerConfiguration.mirrored) groundUnitContainer->SetLocalScale({-1, 1, 1});
    if (!soundAnchor) soundAnchor = SceneObject::Make("SoundAnchor", groundUnitContainer.Get());
}

GroundUnit* GroundUnitSpawner::InstantiateUnit() {
    const GroundUnitData* record = SpawnedGroundUnitData();
    if (!record) return nullptr;
    const SceneObject* pattern = ResourceUtil::LoadResourcePrefab(record->prefabPath);
    if (!pattern) {
        engine::LogError(*record, " looks for \"", record->prefabPath, "\", which is not there");
        return nullptr;
    }
    SceneObject* made = engine::Instantiate(pattern, groundUnitContainer.Get());
    made->name = "GroundUnit";
    VaskUtil::SetParentReset(made, groundUnitContainer.Get());
    return made->GetOrAdd<GroundUnit>();
}

void GroundUnitSpawner::Init() {
    if (std::exchange(initialized, true)) return;
    GroundUnitSpawnerConfiguration& config = spawnerConfiguration;
    unitType = config.unitType;
    // Taken before anything here moves the spawner, because Move and GoHome measure from this
    // place.
    groundUnitDefaultPosition = object->Position();
    // These units are visible from the start. Their `configStayDestroyed` follows `stayVisible`,
    // whatever the map has set, so `stayVisible` alone decides whether Deactivate leaves the
    // wreck.
    if (unitType != GroundUnitType::NORMAL) {
        config.configEnableAtStart = config.configStayVisible = true;
        config.configStayDestroyed = config.stayVisible;
    }
    SpawnGroundUnit();
    Deactivate(!config.configEnableAtStart);
}

void GroundUnitSpawner::SpawnGroundUnit() {
    SetupGroundUnitContainer();
    // Has to come before the children are destroyed: the explosion hangs below the container and
    // would go with them instead of returning to its pool.
    ReturnDeathEffect();
    VaskUtil::DestroyChildren(*groundUnitContainer, "SoundAnchor");
    logicalGroundUnit = InstantiateUnit();
    noUnit = !logicalGroundUnit;
    if (noUnit) return;
    GroundUnit& unit = *logicalGroundUnit;
    visualGroundUnit = SceneObject::Make("Ground Unit Mirror", groundUnitContainer.Get())->Add<GhostGameObject>();
    if (!unit.Initialize(spawnerConfiguration, visualGroundUnit->object, this)) {
        noUnit = true;
        return VaskUtil::DestroyChildren(*groundUnitContainer, "SoundAnchor");
    }
    if (unit.data->syncRandomAngles) unit.weaponHandler->SyncInitialAngle();
    if (isUsedForDestructionMission) unit.MarkAsDestructionMissionObject();
    unit.healthHandler->OnDeath.Add(this, &GroundUnitSpawner::OnGroundUnitDeath);
    // The mirror has to be copied first, because HideLogicalUnit then strips the unit of its
    // sprites, animators and particles.
    ShowMirror();
    HideLogicalUnit();
    if (spawnerConfiguration.configShowHealth) ShowHealthBar();
    unit.LateTick();
}

void GroundUnitSpawner::ShowMirror() {
    GroundUnit& unit = *logicalGroundUnit;
    SceneObject* mirror = visualGroundUnit->object;
    // Sets the sorting orders first, because the mirror, the unit's visible copy, takes them from the unit, and muzzle flashes
    // are sorted above the mirror.
    RaiseOrders(*unit.object, spawnerConfiguration.sortingModifier);
    VaskUtil::SetSortingLayerNameRecursively(*unit.object, spawnerConfiguration.sortingLayer);
    visualGroundUnit->AssignObjectToCopy(unit.object, spawnerConfiguration.ghostbuster);
    VaskUtil::SetLayerRecursively(mirror, "Background");
    unit.healthHandler->ReinitializeHighlighting({mirror});
    LayerManager::SetupBaseRenderers(unit, mirror);

    isAwake = false;
    // This is the mirror's own animator, which HideLogicalUnit does not touch. ToggleMovement uses
    // it and the clip count, so both are set before that call.
    myAnimator = mirror->GetInChildren<engine::Animator>(WithInactive);
    animationClipsAmount = myAnimator ? myAnimator->PlayingClipCount() : 0;
    ToggleMovement(false);
}

void GroundUnitSpawner::HideLogicalUnit() {
    SceneObject* unit = logicalGroundUnit->object;
    for (auto* sprite : unit->GetAllInChildren<engine::SpriteRenderer>(WithInactive)) sprite->sprite = nullptr;
    DestroyAll<engine::Animator>(*unit);
    DestroyAll<engine::ParticleSystem>(*unit);
    DestroyAll<FrameAnimator>(*unit);
    VaskUtil::SetLayerRecursively(unit, "Gameplay");
}

void GroundUnitSpawner::ShowHealthBar() {
    constexpr float size = 2, forGood = 666;
    Ref hud = GameController::Instance()->hudManager;
    if (!hud || !hud->healthBoxTemplate || !hud->activeHUDRect) return;
    // The bar hangs below the HUD, so clearing the container does not remove it. OnGroundUnitDeath
    // has to destroy it.
    groundUnitHealthBar = engine::Instantiate(hud->healthBoxTemplate->Root(), hud->activeHUDRect->object)->Get<NPCAircraftInfoHUD>();
    groundUnitHealthBar->SetupDisplay(*logicalGroundUnit, Vec2(spawnerConfiguration.configHealthBarOffset), size, forGood,
                                      logicalGroundUnit->object);
}

// ---- switching the unit on and off

void GroundUnitSpawner::Activate() {
    Init();
    // Ends only for a unit that is both active and alive. After a death `noUnit` is set, so the
    // call goes on and makes a new unit, even without a Deactivate in between.
    if (isActive && !noUnit) return;
    // Finishes a pending return at once. Otherwise GoHomeUnseen could pull the unit back in the
    // middle of its new movement.
    if (isGoingHome) GoHome();
    object->SetActive(true);
    if (noUnit) SpawnGroundUnit();
    if (noUnit) return;
    isActive = true;
    GroundUnit& unit = *logicalGroundUnit;
    if (spawnerConfiguration.configResetHealth) unit.healthHandler->ResetHealth(-1);
    StartShooting();
    if (!isUsedForDestructionMission) unit.colliderHandler->EnableAllColliders(false);
    // Has to come before LateTick, which then lets a unit that already stands on the battle area
    // join the battle.
    unit.ResetBattleAreaEnteredState();
    unit.LateTick();        // the map has moved since the unit was switched off
    unit.OnToggle(true);
    if (myAnimator) myAnimator->StartPlayback();
    ToggleMovement(spawnerConfiguration.movementTargetPosition != Vec3(0));
}

void GroundUnitSpawner::Deactivate(bool disableGraphic) {
    const GroundUnitSpawnerConfiguration& config = spawnerConfiguration;
    isActive = false;
    // After a death the reference may still lead to the dying object, so `noUnit` decides.
    GroundUnit* unit = noUnit ? nullptr : logicalGroundUnit.Get();
    if (unit) {
        if (config.configResetHealth) unit->healthHandler->ResetHealth(-1);
        if (!config.configStayVisible && !config.configEnableAtStart && !config.stayVisible) unit->colliderHandler->DisableAllColliders(false);
        unit->debuffHandler->CleanUpDebuffs(false);
    } else if ((config.stayVisible && !config.configResetHealth) || config.configStayDestroyed) {
        // A wreck that is to stay is left alone: the spawner is not switched off or moved home.
        // `stayVisible` alone is enough for this, but together with `configResetHealth` it takes
        // `configStayDestroyed` as well.
        return;
    }
    ReturnDeathEffect();
    if (myAnimator) myAnimator->StopPlayback();
    if (disableGraphic) {
        ResetAnimation();
        ToggleMovement(false);
        // The routine runs on the spawner, which therefore has to be on. Init sets
        // `configStayVisible` for PERMANENT and VISIBLE units, so these are not switched off here.
        if ((unitType == GroundUnitType::NORMAL || !config.configStayVisible) && object->IsActive()) Start(SwitchOffNextFrame());
    }
    if (!unit) return;
    if (!config.configAlwaysShoot && !config.configStayVisible) StopShooting();
    unit->ResetBattleAreaEnteredState();
    unit->OnToggle(false);
}

void GroundUnitSpawner::StartShooting() {
    GroundUnit& unit = *logicalGroundUnit;
    unit.shootingHandler->ToggleShooting(true, true);
    unit.shootingHandler->ResetActivationTimer();
    unit.shootingHandler->fireState = false;
    for (const Ref<WeaponSlot>& slot : unit.weaponHandler->weaponSlots)
        for (const Ref<Weapon>& weapon : slot->weapons)
            if (weapon) weapon->ResetWeaponAndShoot(true, true);
    // These are the nodes that StopShooting takes out, so the weapons' updates rest while the unit
    // does not shoot, and resume here.
    if (Ref updates = UpdateManager::Instance()) updates->StartUpdating(unit.WeaponUpdateListNodes());
}

void GroundUnitSpawner::StopShooting() {
    logicalGroundUnit->shootingHandler->ToggleShooting(false, true);
    if (Ref updates = UpdateManager::Instance()) updates->StopUpdating(logicalGroundUnit->WeaponUpdateListNodes());
}

Routine GroundUnitSpawner::SwitchOffNextFrame() {
    co_await NextFrame();
    // An Activate during the wait wins. Without this check, the spawner would be switched off
    // right after it.
    if (isActive) co_return;
    isAwake = false;
    object->SetActive(false);
}

void GroundUnitSpawner::MarkAsDestructionMissionObject() {
    isUsedForDestructionMission = true;
    if (!noUnit) logicalGroundUnit->MarkAsDestructionMissionObject();
    UpdateActiveBattleParticipants(false);
}

void GroundUnitSpawner::UpdateActiveBattleParticipants(bool) {
    if (logicalGroundUnit) logicalGroundUnit->ResetBattleAreaEnteredState();
}

// ---- movement

void GroundUnitSpawner::UpdateMe() {
    if (noUnit || !logicalGroundUnit) return;
    const Vec3 place = logicalGroundUnit->object->Position();
    // Not reached once the unit is dead, so the anchor stays where the unit died and the death
    // sound comes from there.
    soundAnchor->SetPosition(place);
    Ref camera = CameraSystem::Instance();
    // While the unit is out of the camera's view, or a skip is under way, it neither wakes nor
    // moves. Move later goes on from the same `movementDelta`.
    if (!camera || SkipHandler::IsSkippingActive() || !camera->IsInsideGameCamera(place)) return;
    if (!isAwake && (isActive || spawnerConfiguration.configStayVisible) && BattleArea::Instance()->IsInsideBattleArea(place)) Wake();
    if (moveToTarget) Move();
}

void GroundUnitSpawner::Wake() {
    isAwake = true;
    if (myAnimator) myAnimator->SetTrigger("Wake");
    if (wakeSound) Sounds::Play(*wakeSound, {.source = soundAnchor});
}

void GroundUnitSpawner::Move() {
    constexpr float wholeWay = 10;
    // Works from the home instead of adding up steps, so that errors do not build up.
    // `movementDelta` runs from 0 to 10: at 2.5, with a target of (40, 0, 0), the unit stands 10
    // to the right of its home. With a `motionSpeed` of 2 the way takes 5 seconds. The last step
    // may reach, say, 10.3, and `min` keeps that from overshooting.
    object->SetPosition(groundUnitDefaultPosition + spawnerConfiguration.movementTargetPosition * std::min(movementDelta / wholeWay, 1.0f));
    if (movementDelta >= wholeWay) ToggleMovement(false);
    else movementDelta += VaskTime::gameplayAndFX.deltaTime * spawnerConfiguration.motionSpeed;
}

void GroundUnitSpawner::ToggleMovement(bool moveMe) {
    moveToTarget = moveMe;
    if (!myAnimator) return;
    // Without clips the index stays 0 even while the unit moves; with 3 clips, `min` gives 1.
    myAnimator->SetInteger("ClipIndex", moveMe ? std::min(1, animationClipsAmount) : 0);
    myAnimator->speed = moveMe ? spawnerConfiguration.animationSpeedMoving : spawnerConfiguration.animationSpeedStanding;
}

void GroundUnitSpawner::ResetAnimation() {
    if (spawnerConfiguration.stayAtPosition) return;
    Ref looper = LevelBackgroundLooper::Instance();
    // A spawner that is off can jump home at once, because nobody sees it. Without a looper there
    // is nothing to run the routine.
    if (!looper || !object->IsActive()) return GoHome();
    // The looper runs the routine, because the spawner may be switched off before it is over.
    if (!std::exchange(isGoingHome, true)) looper->Start(GoHomeUnseen(this));
}

// Static, and given a Ref, because the spawner may be destroyed during the wait; the loop checks
// this after each frame. It also ends when Activate has called GoHome in the meantime, which
// clears `isGoingHome`.
Routine GroundUnitSpawner::GoHomeUnseen(Ref<GroundUnitSpawner> spawner) {
    const Vec2 home = Vec2(spawner->groundUnitDefaultPosition), margin = Vec2(3, 3);
    while (spawner && spawner->isGoingHome) {
        // Asks about a box that reaches 3 to each side of the home: for (10, 5), from (7, 2) to
        // (13, 8). The unit waits for as long as the answer is true.
        if (LevelBackgroundLooper::Instance()->DelayedGuMotionResetCheck(home + margin, home - margin)) co_await NextFrame();
        else spawner->GoHome();
    }
}

void GroundUnitSpawner::GoHome() {
    isGoingHome = false;
    object->SetPosition(groundUnitDefaultPosition);
    // Otherwise the next Move would jump to where the last one stopped.
    movementDelta = 0;
}

// ---- death

static SoundFxLabel DeathSoundOf(GroundUnitEnemyType type) {
    switch (type) {
        case GroundUnitEnemyType::SUBMARINE: return SoundFxLabel::SubmarineCrash;
        case GroundUnitEnemyType::MECH: return SoundFxLabel::Mech_Death;
        case GroundUnitEnemyType::SHIP: return SoundFxLabel::Ship_Explosion;
        default: return SoundFxLabel::ExplosionGroundUnit;
    }
}

// Chooses at random among the record's spots for explosions. Without such a spot, the explosion
// sits at the container's own place.
static Vec2 ExplosionPlaceOf(const GroundUnitData& record) {
    std::vector<Vec2> places;
    for (const FXOffsetData& spot : record.effectData)
        if (spot.fxOffsetType == FxOffsetType::GROUNDUNIT_EXPLOSION_FX) places.emplace_back(spot.offset);
    return places.empty() ? Vec2(0) : VaskUtil::ChooseRandomly(places);
}

// Reads the sound and the explosion's place from the unit right away. The routines outlast the
// unit, so they take the record from the configuration instead.
void GroundUnitSpawner::OnGroundUnitDeath(int) {
    GroundUnit& unit = *logicalGroundUnit;
    noUnit = true;
    ToggleMovement(false);
    // Has to follow ToggleMovement, which sets the speed for standing and would start the mirror's
    // animation again.
    if (myAnimator) myAnimator->speed = 0;
    if (groundUnitHealthBar) engine::Destroy(groundUnitHealthBar->object);
    unit.colliderHandler->DisableAllColliders(false);
    unit.ResetBattleAreaEnteredState();
    // A spawner that is off runs no routines, so such a death makes no sound and puts down no
    // wreck.
    if (!object->IsActive()) return;
    Sounds::Play(DeathSoundOf(unit.unitType), {.source = soundAnchor});
    if (unit.data->useDeathEffect) Start(Explode(ExplosionPlaceOf(*unit.data)));
    Start(LeaveWreck());
}

Routine GroundUnitSpawner::Explode(Vec2 place) {
    const GroundUnitData& record = *SpawnedGroundUnitData();
    Ref effects = EffectsPool::Instance();
    const FXPoolDict kind = record.useSpecificDeathEffect ? record.deathEffect : FXPoolDict::GroundExplosionMetalBig;
    const Ref<EffectPoolItem> effect = deathEffect = effects ? effects->Get(kind, groundUnitContainer.Get(), false) : nullptr;
    if (!effect) co_return;
    VaskUtil::SetLayerRecursively(effect->effectObject.Get(), "Background");
    LayerManager::SetSortingLayer(effect->baseRenderer, SortingLayers::MAP, RelativeSorting::TOP);
    effect->effectObject->SetLocalPosition(Vec3(place, 0));
    // Returns the effect to its pool as soon as it is over, so that other units can use it. Where a wreck stays, Deactivate
    // leaves everything as it is, and would not return the effect.
    co_await engine::Seconds(effect->Duration());
    // If Deactivate or a new unit has already returned the effect, `deathEffect` no longer holds
    // it. Returning it once more could take it from another unit that uses it by now.
    if (deathEffect == effect) ReturnDeathEffect();
}

void GroundUnitSpawner::ReturnDeathEffect() {
    const Ref<EffectPoolItem> effect = std::exchange(deathEffect, nullptr);
    if (Ref effects = EffectsPool::Instance(); effects && effect) effects->BackToPool(effect, false);
}

// Replaces the mirror by the wreck while the explosion hides it.
Routine GroundUnitSpawner::LeaveWreck() {
    // Held here because a new unit made during the wait puts its own mirror into
    // `visualGroundUnit`, and that one must not be destroyed below.
    const Ref<GhostGameObject> mirror = visualGroundUnit;
    co_await engine::Seconds(0.25f);
    if (!mirror) co_return;         // a new unit stands here already
    // Without a `deathPrefab` the mirror just disappears. A wreck stays below the container until
    // SpawnGroundUnit clears it.
    if (const Ref<engine::Template>& wreck = SpawnedGroundUnitData()->deathPrefab) {
        SceneObject* left = engine::Instantiate(wreck->Root(), groundUnitContainer.Get());
        VaskUtil::SetLayerRecursively(left, "Background");
    }
    engine::Destroy(mirror->object);
}

} // namespace Vask
