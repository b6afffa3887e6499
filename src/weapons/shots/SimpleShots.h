#pragma once

#include "weapons/shots/BoomerangComponent.h"
#include "weapons/shots/Projectile.h"

namespace engine {
class Animator;
}

/// Kinds of shots that override only a few functions of Projectile.
namespace Vask {

/// A shot of guns on the ground.
class GroundUnitProjectile : public Projectile {
public:
    using Projectile::Initialize;
    void Initialize(const ProjectileLaunch& launch) override;
};

/// A shot that hits everything on the ground that it touches, even what other shots fly through. It also hits aircraft, like any
/// other shot.
class GroundUnitOnlyProjectile : public GroundUnitProjectile {
public:
    bool InValidCollision(const Collider& ownCollider, const Collider& otherCollider) override;
};

/// A shot that spreads: each hit releases further ones around it, for `chainSpawnCount` generations.
class DarkMatter : public Projectile {
public:
    int chainSpawnCount = 2;                // generations that follow
    int spawnedMatterMinCount = 1;          // new shots for each hit, always fewer than the maximum
    int spawnedMatterMaxCount = 3;
    float spawnedMatterMinOffset = 0.2f;    // units from the hit
    float spawnedMatterMaxOffset = 0.3f;

    using Projectile::Initialize;
    void Initialize(const ProjectileLaunch& launch) override { Initialize(launch, chainSpawnCount, nullptr); }
    /// Launches a shot of a later generation, which cannot hit `spared`, the unit that it came out of.
    void Initialize(const ProjectileLaunch& launch, int newChainSpawnCount, IHasHealthHandler* spared);
    void SpawnDarkMatter(int newChainSpawnCount, IHasHealthHandler& damagedObject);

    bool InValidCollision(const Collider& ownCollider, const Collider& otherCollider) override;
    void OnCollision(IHasHealthHandler& unit) override;
    void PoolingSetup(float hitPoints, bool isFlyingLow) override;

private:
    int currentChainSpawnCount = 0;
    Ref<IHasHealthHandler> previousCollision;
};

/// A rock on which the shots of the other side end. They cannot destroy it. `blockFx` plays when one hits, but only if the rock's
/// record has hit points.
class BlockShot : public Projectile {
public:
    Ref<engine::ParticleSystem> blockFx;

    void OnCollision(IHasHealthHandler& unit) override;
    void PoolingSetup(float hitPoints, bool isFlyingLow) override;
};

/// A shot that looks different each time.
class ImageVariationShot : public Projectile {
public:
    std::vector<Ref<engine::Renderer>> projectileImages;

    using Projectile::Initialize;
    void Initialize(const ProjectileLaunch& launch) override;
};

/// Part of a shell. Unless `allowCollisionWithSpawnTarget` is set, it does not hit the unit that the shell has hit.
class ShrapnelFragment : public Projectile {
public:
    bool allowCollisionWithSpawnTarget = false;
    Ref<IHasHealthHandler> doNotCollideWith;

    bool InValidCollision(const Collider& ownCollider, const Collider& otherCollider) override;
    void ReturnToPool() override;
};

/// A shell that bursts into fragments.
class Shrapnel : public Projectile {
public:
    std::vector<Ref<ShrapnelFragment>> fragments;       // the fragments, which are also in impactSpawn

    void OnCollision(IHasHealthHandler& unit) override;
};

/// A shot that flies like a boomerang: nearly once around an ellipse, and then straight on.
class BoomerangShot : public Projectile {
public:
    bool allowLeavingBattleArea = false;    // while it flies around the ellipse, the shot may leave the battle area
    Vec2 trajectory{2, 4};                  // half the ellipse's width and length at the highest altitude; less at lower ones
    RotationType lookDirection = RotationType::FIXED;
    float rotationSpeed = 360;              // degrees a second

    using Projectile::Initialize;
    void Initialize(const ProjectileLaunch& launch) override;
    void Flying() override;

private:
    BoomerangComponent boomerangComponent;
};

/// A shot that rolls like a barrel, and is carried along when its shooter moves.
class RollingShot : public Projectile {
public:
    Ref<engine::Animator> animator;

    using Projectile::Initialize;
    void Initialize(const ProjectileLaunch& launch) override;
    void PostInitialization() override;
    void Impact() override;
    void ReturnToPool() override;
};

} // namespace Vask
