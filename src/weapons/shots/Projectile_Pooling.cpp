/*
 * Prepares a projectile once for reuse, and cleans it up after each flight. PoolingSetup stores
 * the scale and health to start from, hides the shot, and goes down through its impact spawns and
 * explosions. ReturnToPool runs EndFlight, which undoes what the flight has changed, then gives
 * the shot to the pool or just switches it off, and tells its listeners last. Active spawns return
 * along with their shot, so one call cleans up the whole tree.
 */
#include "weapons/shots/Projectile.h"

#include "audio/SoundInstance.h"
#include "core/VaskUtil.h"
#include "core/update/UpdateManager.h"
#include "engine/particles/ParticleSystem.h"
#include "flow/game/GameController.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "weapons/pool/ProjectilePool.h"
#include "weapons/shots/ProjectileFxQualityData.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"
#include "world/layers/LayerManager.h"

namespace Vask {

// ---- set-up, once

static void PlayOnlyWhenAsked(engine::ParticleSystem& effect) {
    // Inactive parts count too, because they would otherwise start by themselves when they are
    // switched on later.
    for (engine::ParticleSystem* part : effect.object->GetAllInChildren<engine::ParticleSystem>(engine::WithInactive))
        part->playOnActivate = false;
}

void Projectile::PoolingSetup(float hitPoints, bool flyingLow) {
    projectilePool = ProjectilePool::Instance();
    battleArea = BattleArea::Instance();
    cameraSystem = CameraSystem::Instance();
    gameController = GameController::Instance();
    baseScale = object->LocalScale();
    baseHealth = hitPoints;
    isFlyingLow = flyingLow;

    VaskModularUnit::Initialize();
    healthHandler->Initialize(this, engine::Truncate(hitPoints), {}, {}, false);
    healthHandler->SetImmortal(true);
    damagableAtStart = !isDamagable();

    for (const Effects* effects : {&trailFx, &flyingFx, &impactFx})
        for (const Ref<engine::ParticleSystem>& effect : *effects)
            if (effect) PlayOnlyWhenAsked(*effect);

    if (graphicalRepresentation) {
        const auto renderers = graphicalRepresentation->GetAllInChildren<engine::Renderer>(engine::WithInactive);
        projectileRenderers.assign(renderers.begin(), renderers.end());
    }
    ShowRenderers(false);

    for (const Ref<Projectile>& spawn : impactSpawn)
        if (spawn) PrepareImpactSpawn(*spawn, hitPoints);
    for (const Ref<Projectile>& explosion : explosions) {
        if (!explosion) continue;
        explosion->PoolingSetup(baseHealth, flyingLow);
        explosion->object->SetActive(false);
    }
    // Leaves room for one more blast, so that adding one does not reallocate the list.
    explosions.reserve(explosions.size() + 1);
    LayerManager::SetupBaseRenderers(*this, object);
}

// Works out the spawn's hit points, where -1 stands for a shot that cannot be shot down.
// HP_OVERWRITE with 50 gives 50; with 0 it falls through to the parent's hit points, like any
// other mode but HP_DISABLED. If the parent has -1 itself, the spawn inherits that, and gets a
// PROJECTILE collider.
void Projectile::PrepareImpactSpawn(Projectile& spawn, float hitPoints) const {
    float spawnHitPoints = -1;
    if (spawn.healthControl == HpModifier::HP_OVERWRITE && spawn.overwriteHp > 0) spawnHitPoints = spawn.overwriteHp;
    else if (spawn.healthControl != HpModifier::HP_DISABLED) spawnHitPoints = hitPoints;

    // A shot that can be shot down counts as an aircraft, because the players' shots hit aircraft.
    const ColliderType type = spawnHitPoints >= 0 ? ColliderType::AIRCRAFT : ColliderType::PROJECTILE;
    // The spawn prepares its own spawns and explosions in turn, so the set-up reaches the whole
    // tree.
    spawn.PoolingSetup(spawnHitPoints, isFlyingLow);
    spawn.colliderHandler->InitializeSimpleCollider(type, 0.5f, &spawn, spawn.object);
    spawn.DisableColliders();
    if (Ref updates = UpdateManager::Instance()) updates->StopUpdating(spawn.colliderHandler->updateListNode);
    spawn.object->SetActive(false);
}

// Each list is replaced as a whole, so an empty cheaper list leaves the shot without effects of
// that kind. The effects are moved under this projectile, not copied, so each projectile needs a
// qualityData of its own.
void Projectile::SetupQualityFx(const ProjectileFxQualityData& qualityData) {
    const struct {
        Effects& own;
        const Effects& cheaper;
    } kinds[] = {{trailFx, qualityData.trailFx}, {flyingFx, qualityData.flyingFx}, {impactFx, qualityData.impactFx}};
    for (const auto& kind : kinds) {
        kind.own = kind.cheaper;
        for (const Ref<engine::ParticleSystem>& effect : kind.own)
            if (effect) effect->object->SetParent(object, engine::KeepLocal);
    }
    const auto passOn = [](const Spawns& spawns, const ProjectileFxQualityData::Children& children) {
        // Pairs go by position: with three spawns and two children, the third spawn keeps its own
        // effects. So does a spawn whose child is null.
        for (std::size_t i = 0; i < std::min(spawns.size(), children.size()); ++i)
            if (spawns[i] && children[i]) spawns[i]->SetupQualityFx(*children[i]);
    };
    passOn(impactSpawn, qualityData.childImpactProjectile);
    passOn(explosions, qualityData.childExplosionProjectile);
}

// ---- after every flight

void Projectile::ReturnToPool() {
    EndFlight();
    if (IsPooled() && projectilePool) projectilePool->BackToPool(*this);
    else object->SetActive(false);
    // Comes last, because a listener may move the shot to another parent, as TrailShot does with
    // its spawns.
    onReturnToPool(this);
}

// Trail also calls this directly when it stays with its anchor, and so ends a flight without going
// back to the pool.
void Projectile::EndFlight() {
    DeactivateFxOnReturnToPool();
    ShowRenderers(false);
    object->SetLocalScale(baseScale);
    colliderHandler->ResetScalingOfAllColliders();
    DisableColliders();
    ReturnSpawns();
    LeaveFight();
    ResetHealth();
    spawnDamageModifier = 1;
}

void Projectile::DeactivateFxOnReturnToPool() {
    impactSfx.StopNow();
    soundEffect.StopNow();
    for (const Effects* effects : {&trailFx, &flyingFx, &impactFx}) EffectsDeactivate(*effects, false);
}

// Spawns that are part of this shot return only while they are active, so one that has come back
// already does not return twice. The first loop walks the lists as they stand, so no return in it
// may change them. For that reason TrailShot has to empty impactSpawn before it calls the base.
void Projectile::ReturnSpawns() {
    for (const Spawns* spawns : {&impactSpawn, &explosions})
        for (const Ref<Projectile>& spawn : *spawns)
            if (spawn && !spawn->IsPooled() && spawn->object->IsActiveSelf()) spawn->ReturnToPool();
    // Backwards, because blasts from the pool leave the list as they return.
    for (std::size_t i = explosions.size(); i-- > 0;)
        if (Ref explosion = explosions[i]; explosion && explosion->IsPooled()) explosion->ReturnToPool();
    std::erase_if(explosions, [](const Ref<Projectile>& explosion) { return !explosion; });
}

// Both flags are cleared as they are read. A second call, as when a returned shot is torn down,
// does not lower ActiveEnemyBullets again.
void Projectile::LeaveFight() {
    if (std::exchange(isCountedAsEnemy, false) && projectilePool) --projectilePool->ActiveEnemyBullets;
    if (std::exchange(isRegisteredAsSpawn, false) && gameController && gameController->activeBattleParticipants)
        gameController->activeBattleParticipants->DeRegisterAsSpawn(this);
}

void Projectile::ResetHealth() {
    if (!isDamagable()) {
        if (healthHandler->IsDead()) healthHandler->ResetHealth(-1);     // some kinds end by killing themselves
        return;
    }
    if (std::exchange(damagableAtStart, false)) healthHandler->SetImmortal(true);
    damagableTimer = 0;
    healthHandler->ResetHealth(-1);
}

// A shot that is a child of its shooter is switched off with it, and would never return to the pool by itself.
void Projectile::OnDeactivated() {
    // Active itself but not in the hierarchy means that a parent was switched off; a shot that
    // ReturnToPool has switched off does not match. The shot is only noted down here, not
    // returned.
    if (placeInUse >= 0 && projectilePool && object->IsActiveSelf() && !object->IsActive()) projectilePool->stranded.push_back(this);
}

// Takes the projectile off all lists, because it may be destroyed in flight: a beam is a child of its weapon, and ends with it.
void Projectile::OnTeardown() {
    LeaveFight();
    if (projectilePool) projectilePool->Forget(*this);
}

} // namespace Vask
