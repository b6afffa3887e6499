/*
 * Produces a blast that sits on another projectile and hurts units less the further they are from
 * its centre. PreInitialize must come before Initialize, because it sets the radius and the
 * smallest share of damage that Initialize uses. As in DelayedExplosion, `nextState` moves the
 * blast on by one step a frame, and AlreadyDamaged, which both use, stops repeated hits.
 * ReturnToPool ends the link to the carrier.
 */
#include "weapons/shots/Explosion.h"

#include "audio/Sounds.h"
#include "core/VaskMath.h"
#include "core/types/SoundFxLabel.h"
#include "skills/debuffs/DebuffHandler.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"

#include <algorithm>

namespace Vask {

FIELDS(Explosion, Projectile, explosionRadius, minDamagePercentage, useAdditionalSfx, additionalSfx)

bool AlreadyDamaged::Contains(const Collider& collider) const {
    // A collider without an owner can't have been recorded. Units are compared by their health
    // handler, so all colliders of one unit count as one.
    if (units.empty() || !collider.colliderHandler || !collider.colliderHandler->colliderObject) return false;
    const Ref<HealthHandler>& health = collider.colliderHandler->colliderObject->healthHandler;
    return health && std::ranges::find(units, health) != units.end();
}

// ---- set-up

void Explosion::PoolingSetup(float hitPoints, bool flyingLow) {
    Projectile::PoolingSetup(hitPoints, flyingLow);
    disableCollidersOnCollision = false;
    object->ResetLocalPose();
    colliderHandler->InitializeSimpleCollider(ColliderType::PROJECTILE, explosionRadius, this, nullptr);
    alreadyDamaged.Reserve(10);
}

// A radius of 0 or below keeps the present one. The first collider is resized here, so
// PoolingSetup must already have made it.
void Explosion::PreInitialize(Projectile& explosionSpawner, float radius, float minDamage) {
    carrier = &explosionSpawner;
    object->SetParent(explosionSpawner.object, engine::KeepLocal);
    object->ResetLocalPose();
    if (radius > 0) explosionRadius = radius;
    minDamagePercentage = minDamage;
    colliderHandler->Colliders.front()->mainColliderRadius = explosionRadius;

    constexpr float lifetime = 0.1f;        // seconds
    // Both limits are the same, so the lifetime is not random.
    timeToLiveMinMax = Vec2(lifetime);
    timeRef = explosionSpawner.timeRef;
}

void Explosion::Initialize(const ProjectileLaunch& launch) {
    Projectile::Initialize(launch);
    maxDamage = launch.baseDamage;
    // With a share of 0.25 and a base damage of 40, damage runs from 10 at the edge to 40 at the
    // centre.
    minDamage = minDamagePercentage * maxDamage;
    object->SetLocalScale(explosionRadius * 0.75f);
    // Puts the blast back on its carrier's centre after the base set-up.
    object->SetLocalPosition(Vec3(0));
    alreadyDamaged.Clear();
    state = nextState = ProjectileState::FLYING;
}

// ---- every frame: in the first the blast hurts the units that it touches, in the second it shows its effects, then it ends

void Explosion::Tick() {
    state = nextState;
    Projectile::Tick();
}

void Explosion::Impact() {
    Projectile::Impact();
    if (useAdditionalSfx)
        Sounds::Play(additionalSfx, {.source = object});
    DisableColliders();
    // The clean-up waits for the next Tick. `state` is set again after the base method, so that it
    // is IMPACT for the rest of this frame.
    nextState = ProjectileState::CLEANUP;
    state = ProjectileState::IMPACT;
}

void Explosion::CleanUp() {
    state = ProjectileState::CLEANUP;
    Projectile::CleanUp();
}

void Explosion::ReturnToPool() {
    // Takes the blast off its carrier's list before it is pooled, so that the carrier does not
    // keep a blast that may be in use elsewhere. Clearing `carrier` keeps a later use from
    // touching the old one.
    if (carrier) std::erase(carrier->explosions, Ref<Projectile>(this));
    carrier = nullptr;
    Projectile::ReturnToPool();
}

// ---- who is hurt

bool Explosion::InValidCollision(const Collider& ownCollider, const Collider& otherCollider) {
    if (alreadyDamaged.Contains(otherCollider)) return true;
    // Hands the unit's size to DealDamage, which gets only the unit and not the collider. The
    // value is that of the last collider checked, so the damage must be dealt before the next
    // check.
    tempDistanceAdjustment = otherCollider.currentMainColliderRadius;
    return Projectile::InValidCollision(ownCollider, otherCollider);
}

float Explosion::DealDamage(IHasHealthHandler& unit) {
    const Vec3 centre = unit.transform()->Position();
    // Measured to the edge of the unit's collider, not to its centre. With a radius of 2, damage
    // from 10 to 40, a centre 2.5 away and a collider of 1.5, the distance is 1 and the damage 10
    // + 1 * 30 / 2 = 25.
    const float distance = VaskMath::DistanceTo2D(centre, object->Position()) - tempDistanceAdjustment;
    // Also keeps a radius of 0 out of the division. A unit beyond the radius is not recorded, so
    // it can still be hurt if it is checked again.
    if (explosionRadius <= 0 || distance > explosionRadius) return 0;
    // Large units may lose more than maxDamage, because the distance is below 0 for a blast inside their collider.
    const float damage = minDamage + (explosionRadius - distance) * (maxDamage - minDamage) / explosionRadius;
    if (!weaponData && unit.debuffHandler)
        engine::LogWarning("Trying to apply debuff for an explosion that has no weapondata attached to it");
    StrikeInArea(unit, damage);
    alreadyDamaged.Add(unit);
    return damage;
}

void Explosion::PostCollisionDetected() {
    state = ProjectileState::FLYING;        // so that the blast also hurts other units that it touches in this frame
    // Ends the hurting from the next Tick on, which goes to Impact.
    nextState = ProjectileState::IMPACT;
}

} // namespace Vask
