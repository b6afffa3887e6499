/*
 * Turns a projectile into a lasting area by letting its collisions count only when a timer has run
 * for `damageTick` seconds. InValidCollision checks the timer, DealDamage asks for a reset,
 * PostCollisionDetected keeps the area alive, and PostUpdate resets or advances the timer. The
 * derived areas keep this cycle and change mainly how the area moves, is drawn or ends. Initialize
 * must set the timer and lifetime anew at every launch, because pooled areas are used again.
 */
#include "weapons/shots/DamagingArea.h"

#include "audio/Sounds.h"
#include "engine/particles/ParticleSystem.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/CameraSystem.h"
#include "world/layers/LayerManager.h"

#include <algorithm>

namespace Vask {

FIELDS(DamagingArea, Projectile, damageTick, damagePerSecond, isMobile, lifeTimeMin, lifeTimeMax, sizeModifierMin, sizeModifierMax,
       startWithMaxSize)
METHODS(DamagingArea, DrawBelow)
FIELDS(DamagingAreaPoison, DamagingArea)
FIELDS(DamagingAreaSpawn, DamagingArea, isFloating)
FIELDS(DamagingAreaToPosition, DamagingArea, damageAreaRadius, moveToPosition)
FIELDS(BoomerangDamagingArea, DamagingArea, allowLeavingBattleArea, trajectory, lookDirection, rotationSpeed)

void DamagingArea::PoolingSetup(float hitPoints, bool flyingLow) {
    Projectile::PoolingSetup(hitPoints, flyingLow);
    // The colliders have to stay on after a hit, or the area could hurt units only once.
    disableCollidersOnCollision = false;
    continousShot = true;
}

void DamagingArea::Initialize(const ProjectileLaunch& launch) {
    ProjectileLaunch area = launch;
    // Works on a copy because the launch is constant. From here on `baseDamage` means damage per
    // second, wherever it came from.
    if (damagePerSecond > 0) area.baseDamage = damagePerSecond;
    Projectile::Initialize(area);

    engine::Random& random = engine::Random::Play();
    // -1 in both parts marks `timeToLiveMinMax` as not set.
    const Vec2 lifetime = timeToLiveMinMax == Vec2(-1) ? Vec2(lifeTimeMin, lifeTimeMax) : timeToLiveMinMax;
    timeToLive = random.Float(lifetime.x, lifetime.y);
    fliesOn = isMobile || (weaponData && weaponData->fixedDuration);
    damageTimer = 0;
    resetDamageTimer = false;

    // The same random factor goes to the colliders and to the picture's final scale, so that the
    // area hurts where it is seen.
    const float sizeModifier = random.Float(sizeModifierMin, sizeModifierMax);
    colliderHandler->ResizeAllColliders(sizeModifier, false);
    finalEmissionScale *= sizeModifier;
    if (!startWithMaxSize) return;
    // Counts the growth to full size as finished, so that the area starts at its final scale.
    crossedEmissionDistance = adjustedFinalEmissionDistance;
    object->SetLocalScale(finalEmissionScale);
    // A full timer lets the area hurt units at once. Areas that start small begin at 0 and wait
    // one tick first.
    damageTimer = damageTick;
}

void DamagingArea::Flying() {
    if (fliesOn) Projectile::Flying();
}

void DamagingArea::DrawBelow() { LayerManager::Move(this, RelativeSorting::BOTTOM, true); }

// ---- damage: the area hurts all units in it in the same frame, and then nobody for `damageTick` seconds

void DamagingArea::PostUpdate() {
    // The reset waits until here instead of happening in DealDamage. Otherwise the first unit hit
    // would set the timer to 0, and InValidCollision would turn away the others in the same frame.
    if (std::exchange(resetDamageTimer, false)) damageTimer = 0;
    else damageTimer += deltaTime;
}

bool DamagingArea::InValidCollision(const Collider& ownCollider, const Collider& otherCollider) {
    return damageTimer < damageTick || Projectile::InValidCollision(ownCollider, otherCollider);
}

// Turns damage per second into damage per hit: 10 a second with a tick of 0.3 gives 3.
float DamagingArea::DealDamage(IHasHealthHandler& unit) {
    const float damage = damageTick * baseDamage;
    resetDamageTimer = true;
    StrikeInArea(unit, damage);
    PlayImpactSoundAt(unit);
    return damage;
}

// Puts the area back into flight after a hit, so that it can go on hurting. An area whose hit
// points are used up keeps its state.
void DamagingArea::PostCollisionDetected() {
    if (healthHandler->isImmortal() || healthHandler->hp > 0) state = ProjectileState::FLYING;
}

// ---- kinds of areas

void DamagingAreaPoison::PoolingSetup(float hitPoints, bool flyingLow) {
    DamagingArea::PoolingSetup(hitPoints, flyingLow);
    // The counter is shared by all clouds and goes up with each set-up, so the changes are 0, -5,
    // -10 and so on. The order is that of making, not of release.
    LayerManager::MoveSortingOrder(baseRenderer, ORDER_CHANGE_STEP * (*currentOrderStep)++);
    LayerManager::SetupBaseRenderers(*this, object);
}

void DamagingAreaSpawn::Flying() {
    // A floating area takes its movement from the scrolling level instead of its own flight.
    // Without a camera system there is no scroll speed, so it behaves like a plain area.
    if (!isFloating || !cameraSystem) return DamagingArea::Flying();
    const float drift = deltaTime * cameraSystem->GetLevelScrollSpeed() * AltitudeScale();
    object->SetPosition(transformPosition - Vec3(0, drift, 0));
}

void DamagingAreaToPosition::PoolingSetup(float hitPoints, bool flyingLow) {
    DamagingArea::PoolingSetup(hitPoints, flyingLow);
    colliderHandler->SetColliderType(ColliderType::GROUND);         // so that the players' shots hit the area
    // A second collider, which does the hurting, beside the one that takes hits.
    colliderHandler->AddAndInitializeSimpleCollider(ColliderType::PROJECTILE, damageAreaRadius, nullptr);
    // Without a place to go to, the area must fly as a plain projectile. DamagingArea::Flying does
    // that only for mobile areas, and Initialize reads this flag at each launch.
    isMobile |= !moveToPosition;
}

void DamagingAreaToPosition::Flying() {
    if (!moveToPosition) return DamagingArea::Flying();
    // MoveTowards stops at the target instead of passing it, so the area stays there. The depth is
    // kept.
    const Vec2 position = engine::MoveTowards(Vec2(transformPosition), Vec2(targetPosition), deltaDistance);
    object->SetPosition(Vec3(position, transformPosition.z));
}

bool DamagingAreaToPosition::CleanUpDelayed() {
    return std::ranges::any_of(impactFx, [](const Ref<engine::ParticleSystem>& effect) { return effect && effect->IsPlaying(); });
}

// PlayImpactSound does nothing in this class, so the weapon's impact sound is played here, once,
// when the area ends.
void DamagingAreaToPosition::OnDeath(int forcedDeathType) {
    DamagingArea::OnDeath(forcedDeathType);
    if (!playSounds || !weaponData) return;
    Sounds::PlayImpact(weaponData->impactEffect, object);
}

void BoomerangDamagingArea::Initialize(const ProjectileLaunch& launch) {
    DamagingArea::Initialize(launch);
    // Must follow the base set-up, because Throw reads the shot's position, direction and speed.
    boomerangComponent.Throw(*this, trajectory * AltitudeScale(), lookDirection, rotationSpeed);
    alwaysStayActive = allowLeavingBattleArea;
}

void BoomerangDamagingArea::Flying() {
    // On the ellipse, the component moves the area and the base flight is skipped. Once Move
    // returns true, the area may no longer stay active outside the battle area, and
    // DamagingArea::Flying takes over with the direction and speed of the last step.
    if (boomerangComponent.Move(*object, deltaTime, movementDirection, flyingSpeed)) {
        alwaysStayActive = false;
        DamagingArea::Flying();
    }
    boomerangComponent.UpdateRotation(*object, deltaTime, movementDirection);
}

} // namespace Vask
