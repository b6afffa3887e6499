/*
 * Changes single steps in a projectile's life, and leaves the rest to Projectile. Launches adjust
 * the place, picture, path or scale before or after the base call, and collision checks spare a
 * unit or drop a rule. Reactions to a hit run from Projectile::Strike, after the damage. These
 * shots are used again, so a spared unit must be overwritten at the next launch or cleared on
 * return.
 */
#include "weapons/shots/SimpleShots.h"

#include "audio/Sounds.h"
#include "core/VaskUtil.h"
#include "core/types/SoundFxLabel.h"
#include "engine/animation/Animator.h"
#include "engine/particles/ParticleSystem.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "weapons/pool/ProjectilePool.h"

#include <cmath>

namespace Vask {

FIELDS(GroundUnitProjectile, Projectile)
FIELDS(GroundUnitOnlyProjectile, GroundUnitProjectile)
FIELDS(DarkMatter, Projectile, chainSpawnCount, spawnedMatterMinCount, spawnedMatterMaxCount, spawnedMatterMinOffset,
       spawnedMatterMaxOffset)
FIELDS(BlockShot, Projectile, blockFx)
FIELDS(ImageVariationShot, Projectile, projectileImages)
FIELDS(ShrapnelFragment, Projectile, allowCollisionWithSpawnTarget)
FIELDS(Shrapnel, Projectile, fragments)
FIELDS(BoomerangShot, Projectile, allowLeavingBattleArea, trajectory, lookDirection, rotationSpeed)
FIELDS(RollingShot, Projectile, animator)

static bool IsSameUnit(const IVaskModularUnitInterface* unit, const Ref<IHasHealthHandler>& other) {
    // An empty reference matches nobody, so a shot with no unit to spare spares none.
    return other && unit == other.Get();
}

// ---- shots from the ground

void GroundUnitProjectile::Initialize(const ProjectileLaunch& launch) {
    Projectile::Initialize(launch);
    // Comes after the base launch, so that this placement is the one that stands.
    PlaceAtWeapon();
}

// Ground colliders skip the base check altogether, with its tests for state and shields. Other
// types go through it as usual.
bool GroundUnitOnlyProjectile::InValidCollision(const Collider& ownCollider, const Collider& otherCollider) {
    return otherCollider.colliderType != ColliderType::GROUND && Projectile::InValidCollision(ownCollider, otherCollider);
}

// ---- dark matter

void DarkMatter::PoolingSetup(float hitPoints, bool flyingLow) {
    Projectile::PoolingSetup(hitPoints, flyingLow);
    // Picks one effect at set-up, so the shot keeps it from launch to launch. The base call has
    // prepared the whole list by then.
    if (!flyingFx.empty()) flyingFx = {VaskUtil::ChooseRandomly(flyingFx)};
}

void DarkMatter::Initialize(const ProjectileLaunch& launch, int newChainSpawnCount, IHasHealthHandler* spared) {
    Projectile::Initialize(launch);
    currentChainSpawnCount = newChainSpawnCount;
    previousCollision = spared;
}

bool DarkMatter::InValidCollision(const Collider& ownCollider, const Collider& otherCollider) {
    return IsSameUnit(UnitOf(otherCollider), previousCollision) || Projectile::InValidCollision(ownCollider, otherCollider);
}

// With a chainSpawnCount of 2, the first shot carries 2 and releases shots with 1. These release
// shots with 0, which release none. The maximum is left out of the draw, so 1 and 3 give one or
// two shots. If each shot hits once, a first hit leads to at most 2 + 4 = 6 further ones.
void DarkMatter::OnCollision(IHasHealthHandler& unit) {
    if (currentChainSpawnCount < 1) return;
    Sounds::PlayAt(SoundFxLabel::WeaponDarkhellExplosion, object->Position());
    for (int count = engine::Random::Play().Int(spawnedMatterMinCount, spawnedMatterMaxCount); count > 0; --count)
        SpawnDarkMatter(currentChainSpawnCount - 1, unit);
}

// Takes a shot of the same kind from the pool, and releases nothing if it gets none. Damage, speed
// and critical values are passed on unchanged, so later generations are not weakened here.
void DarkMatter::SpawnDarkMatter(int newChainSpawnCount, IHasHealthHandler& damagedObject) {
    auto* matter = projectilePool ? dynamic_cast<DarkMatter*>(projectilePool->Get(nameHash)) : nullptr;
    if (!matter) return;
    engine::Random& random = engine::Random::Play();
    // The random turn has to come before the placing below, where Right() then points in a random
    // direction away from the hit.
    matter->object->SetAngles({0, 0, random.Float(0, 360)});
    matter->Initialize({.baseDamage = baseDamage,
                        .speed = flyingSpeed,
                        .shooter = shooter,
                        .weaponData = weaponData,
                        .criticalChance = critChance,
                        .critMod = critMulti},
                       newChainSpawnCount, &damagedObject);
    // Not among the launch values above, so it is handed over separately.
    matter->weaponHashID = weaponHashID;
    matter->object->SetPosition(object->Position() +
                                matter->object->Right() * random.Float(spawnedMatterMinOffset, spawnedMatterMaxOffset));
}

// ---- rocks, and shots with changing pictures

void BlockShot::PoolingSetup(float hitPoints, bool flyingLow) {
    Projectile::PoolingSetup(hitPoints, flyingLow);
    healthHandler->SetImmortal(true);
    colliderHandler->SetColliderType(ColliderType::GROUND);         // stops shots, and touches no aircraft
    // Must be added before the loop below, so that both colliders are resized with the rock.
    colliderHandler->AddAndInitializeSimpleCollider(ColliderType::PROJECTILE, colliderHandler->Colliders.front()->mainColliderRadius, nullptr);
    // Drawn at set-up, so a pooled rock keeps its size from flight to flight.
    const float size = engine::Random::Play().Float(1, 1.5f);
    SetBaseScale(size);
    for (const auto& collider : colliderHandler->Colliders) {
        collider->Resize(size, true);
        collider->currentScaleFactor = 1;       // so that a reset keeps this size
    }
}

void BlockShot::OnCollision(IHasHealthHandler&) {
    // CollisionDetected has set the flag for this very hit, so an aircraft that touches the rock
    // does not set off the effect.
    if (collidedWithProjectile && blockFx) blockFx->Play();
}

void ImageVariationShot::Initialize(const ProjectileLaunch& launch) {
    // Done before the base launch, which then finds the chosen picture as the only renderer. If
    // none is chosen, the renderers set earlier stay in use.
    if (const Ref<engine::Renderer> chosen = VaskUtil::ChooseRandomly(projectileImages)) {
        for (const Ref<engine::Renderer>& image : projectileImages)
            if (image) image->SetEnabled(false);
        graphicalRepresentation = chosen->object;
        projectileRenderers.assign(1, chosen);
    }
    Projectile::Initialize(launch);
}

// ---- shrapnel

void Shrapnel::OnCollision(IHasHealthHandler& unit) {
    // Strike calls this before the shell goes to IMPACT, so by then the fragments know whom to
    // spare.
    for (const Ref<ShrapnelFragment>& fragment : fragments)
        if (fragment) fragment->doNotCollideWith = &unit;
}

bool ShrapnelFragment::InValidCollision(const Collider& ownCollider, const Collider& otherCollider) {
    return Projectile::InValidCollision(ownCollider, otherCollider) ||
           (!allowCollisionWithSpawnTarget && IsSameUnit(UnitOf(otherCollider), doNotCollideWith));
}

void ShrapnelFragment::ReturnToPool() {
    // Without this, the next flight would still spare the unit of this one.
    doNotCollideWith = nullptr;
    Projectile::ReturnToPool();
}

// ---- boomerangs and barrels

void BoomerangShot::Initialize(const ProjectileLaunch& launch) {
    Projectile::Initialize(launch);
    // At an altitude scale of 0.5, a trajectory of (2, 4) shrinks to (1, 2).
    boomerangComponent.Throw(*this, trajectory * AltitudeScale(), lookDirection, rotationSpeed);
    alwaysStayActive = allowLeavingBattleArea;
}

// Move steers the shot along the ellipse. When it answers true, the base takes over the flight,
// and the leave to stay outside the battle area ends. The rotation goes on in both phases.
void BoomerangShot::Flying() {
    if (boomerangComponent.Move(*object, deltaTime, movementDirection, flyingSpeed)) {
        alwaysStayActive = false;
        Projectile::Flying();
    }
    boomerangComponent.UpdateRotation(*object, deltaTime, movementDirection);
}

void RollingShot::Initialize(const ProjectileLaunch& launch) {
    ProjectileLaunch rolling = launch;
    // With a shooter at scale 2 and an adjustedScale of 1, the launch gets 0.5, which the parent's
    // scale brings back to 1. A mirrored shooter has a negative x scale, hence the absolute value;
    // a scale of 0 is passed over, because it cannot be a divisor.
    if (launch.shooter) {
        object->SetParent(launch.shooter->transform(), engine::KeepWorld);
        object->SetLocalPosition(Vec3(Vec2(object->LocalPosition()), 0));
        // The shot inherits its shooter's scale, which must not count twice.
        if (const float inherited = std::abs(object->Parent()->Scale().x); inherited > 0) rolling.adjustedScale /= inherited;
    }
    Projectile::Initialize(rolling);
}

void RollingShot::PostInitialization() {
    if (animator) animator->Play();
}

void RollingShot::Impact() {
    Projectile::Impact();
    if (animator) animator->StopPlayback();
}

void RollingShot::ReturnToPool() {
    // Stopped here too, because a shot may return without an impact.
    if (animator) animator->StopPlayback();
    Projectile::ReturnToPool();
}

} // namespace Vask
