/*
 * Prepares a weapon for the unit that carries it: references, timers, look, bullet positions and
 * updates. Initialize stores the record and the shooter first, because the setup steps after it
 * read both. SetupLook places the object and finds its renderers before SetupPrewarmObject sorts
 * the effect above them. JoinUnit comes last, so the weapon is complete when it is registered for
 * updates. SetupBulletPositions also runs later, when Shoot finds that the number of bullets or
 * the spread has changed.
 */
#include "weapons/guns/Weapon.h"

#include "bosses/common/Boss.h"
#include "bosses/common/BossWeapon.h"
#include "core/update/UpdateManager.h"
#include "engine/animation/Animator.h"
#include "engine/content/Template.h"
#include "engine/draw/SpriteRenderer.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "motion/FrameAnimator.h"
#include "motion/MotionHandler.h"
#include "save/profile/CurrentProfile.h"
#include "save/statistics/StatisticsData.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/ground/GroundUnit.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/WeaponVisualHandler.h"
#include "weapons/pool/ProjectilePool.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"
#include "world/layers/LayerManager.h"

namespace Vask {

void Weapon::Initialize(WeaponData* data, const WeaponSlotData& slot, IHasWeaponHandler* thingThatShoots,
                        const SpawnUnitData::TargetingInfo& targeting, bool startUpdate) {
    // Must run before weaponData changes, because it compares the stored name with the one in the
    // old record.
    ForgetProjectileName();
    weaponData = data;
    weaponHash = StatisticsHash(data->DBItemID);
    shootingEntity = thingThatShoots;
    internalShootingHandler = thingThatShoots->shootingHandler;
    altitude = thingThatShoots->altitude;
    targetInfo = targeting;
    TurningTransform = visualWeaponTransform = object;
    gameController = GameController::Instance();
    cameraSystem = CameraSystem::Instance();
    battleArea = BattleArea::Instance();
    projectilePool = ProjectilePool::Instance();

    useSound = slot.useSound;
    isTurretWeapon = slot.isSpecialWeaponSlot;
    ignoreEnemiesOnAltitudeForShooting = thingThatShoots->faction == FACTION::PLAYER && dynamic_cast<Wingman*>(thingThatShoots);
    difficultyDamageModifier = DifficultyModifiers();
    if (const auto& shot = data->projectileWeaponData) {
        projectileSpeed = shot->flightSpeed;
        critModifier = std::max(shot->critChance, internalShootingHandler->criticalHitModifier);
        critMultiplier = std::max(shot->critMulti, internalShootingHandler->criticalMultiplier);
    }
    SetupTimers();
    SetupLook(slot);
    SetupAiming(slot);
    SetupBulletPositions();
    SetShootingAngleAttribute();
    JoinUnit(startUpdate);
}

void Weapon::SetupTimers() {
    const PrewarmData& prewarm = weaponData->prewarmData;
    prewarmDelay = std::max(prewarm.prewarmColorizeDelay, prewarm.prewarmObjectDelay);
    initialShootingDelay = initialShootingDelayTimer = weaponData->firstShotDelay;
    // The first shot waits for the whole warning plus the first delay. Delays of 0.5 for the
    // colour and 1 for the object give a prewarmDelay of 1, and a firstShotDelay of 2 then makes
    // this 3. A negative firstShotDelay counts as 0 here.
    weaponReloadTimer = prewarmDelay + std::max(0.0f, initialShootingDelay);
    // A reload never takes less time than the warning: 0.4 plus an extra 0.2 is raised to a
    // prewarmDelay of 1.
    SetReloadTime(std::max(prewarmDelay, weaponData->timeToReload + internalShootingHandler->reloadExtraTime));
    reloadRandomTime = weaponData->reloadRandomExtraTime;
    shotsPerBurst = weaponData->shotsBeforeReload;
    shotsPerBurstTimer = 0;
    shotsFiredPerBurst = 0;
}

void Weapon::SetupLook(const WeaponSlotData& slot) {
    object->SetLocalPosition(Vec3(0));
    object->SetLocalAngles(Vec3(0, 0, slot.initialAngle));
    object->SetLocalScale(slot.slotScaleFactor);

    if (auto* visual = object->GetInChildren<WeaponVisualHandler>(engine::WithInactive)) {
        const auto* aircraft = dynamic_cast<Aircraft*>(shootingEntity.Get());
        const bool hasOwnLook = aircraft && aircraft->spriteSheetFaction != FACTION::NONE;
        // An invisible gun on a boss has no sprites of its own to sort by, so the boss serves as
        // the renderer that effects are placed above.
        if (const auto* mount = dynamic_cast<BossWeapon*>(shootingEntity.Get()); mount && visual->isInvisible) visualRenderer = mount->boss;
        if (visual->isInvisible) visual->DisableSprites();
        else visual->SetSprites(hasOwnLook ? aircraft->spriteSheetFaction : shootingEntity->faction);
    }
    // Collected before SetupPrewarmObject adds its object, so PrewarmColor does not tint the
    // sprites of a newly made effect.
    const auto sprites = object->GetAllInChildren<engine::SpriteRenderer>(engine::WithInactive);
    mySprites.assign(sprites.begin(), sprites.end());
    for (engine::SpriteRenderer* sprite : sprites) sprite->sortingOrder += slot.sortingModifier;
    LayerManager::SetupBaseRenderers(*this, object);
    if (!visualRenderer) visualRenderer = this;

    weaponAnimator = object->GetInChildren<engine::Animator>(engine::WithInactive);
    weaponFrameAnimator = object->GetInChildren<FrameAnimator>(engine::WithInactive);
    if (weaponFrameAnimator) weaponFrameAnimator->onHold = true;
    SetupPrewarmObject();
}

void Weapon::SetupPrewarmObject() {
    const PrewarmData& prewarm = weaponData->prewarmData;
    if (!prewarm.prewarmObject) return;
    prewarmObject = engine::Instantiate(prewarm.prewarmObject->Root(), object);
    prewarmObject->SetLocalScale(1);
    prewarmObject->SetLocalPosition(prewarm.prewarmOffset);
    LayerManager::SortRelative(prewarmObject->GetAllInChildren<engine::Renderer>(engine::WithInactive), visualRenderer.Get(),
                               RelativeHeight::OVER, RelativeHeight::SAME);
    // Keeps the effect hidden until PrewarmObjectCheck shows it, and clears IsPrewarmActive as
    // well.
    DeactivatePrewarmObject();
}

void Weapon::SetupBulletPositions() {
    projectileSpawnInfos = weaponData->GenerateWeaponShotPositions();
    // Remembered so that Shoot can tell when the spread has changed and the positions must be made
    // again.
    initialWeaponSpread = weaponData->spread;
    const std::string_view path = weaponData->bulletParent;
    if (!weaponData->useChildAsParent || path.empty()) return;
    SceneObject* parent = nullptr;
    // Only the last part of the path counts: "Body/Gun/Muzzle" looks for "Muzzle", and a path
    // without a slash is used whole. The first match wins. If there is none, the parent stays null
    // and CalculateOffset starts from visualWeaponTransform.
    for (SceneObject& child : object->Children())
        if (!parent) parent = child.FindInChildren(path.substr(path.rfind('/') + 1), engine::WithInactive);
    for (WeaponData::ProjectileSpawnInfo& bullet : projectileSpawnInfos) bullet.parentTransform = parent;
}

// Registers the weapon for updates, and with its aircraft or ground unit, which starts and stops these updates.
void Weapon::JoinUnit(bool startUpdate) {
    UpdateManager::RegisterWhenAvaliable(this, UpdateType::UPDATE, UpdateCategory::Weapon, startUpdate);
    if (auto* groundUnit = dynamic_cast<GroundUnit*>(shootingEntity.Get())) {
        groundUnit->AddWeaponUpdateListNode(this);
        doUpdate = groundUnit->GetGroundUnitSpawnType() != GroundUnitType::NORMAL;
        // A NORMAL ground unit's weapon stays still until the unit's OnToggle calls AllowUpdate;
        // weapons of other spawn types update at once.
        if (!doUpdate) groundUnit->OnToggle.AddUnique(this, &Weapon::AllowUpdate);
    }
    auto* aircraft = dynamic_cast<Aircraft*>(shootingEntity.Get());
    if (!aircraft) return;
    // The typeid test accepts a plain Aircraft only, not its subclasses. ShotSpeed replaces this
    // value at the first shot if the shooter still has a motionHandler.
    if (typeid(*aircraft) == typeid(Aircraft) && aircraft->motionHandler) shootingEntitySpeed = aircraft->motionHandler->baseSpeed;
    aircraft->AddWeaponUpdateListNode(this);
    aircraft->OnToggle.AddUnique(this, &Weapon::AllowUpdate);
    doUpdate = false;
}

// Returns a flat bonus, not a factor. SpawnShoot adds it before it multiplies: damage 10 with a
// bonus of 2 and a damageModifier of 1.5 gives 18. Weapons of the player faction get 0.
float Weapon::DifficultyModifiers() const {
    Ref global = GlobalController::Instance();
    if (shootingEntity->faction == FACTION::PLAYER || !global) return 0;
    return weaponData->difficultyModule.DamageBonus(CurrentDifficulty(), global->RegisteredPlayerCount);
}

} // namespace Vask
