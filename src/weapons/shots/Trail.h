#pragma once

#include "weapons/shots/Projectile.h"

namespace Vask {

/// A shot that drops the shots in impactSpawn along its way, one after the other.
class TrailShot : public Projectile {
public:
    float spawnDuration = 0.5f;             // seconds between two drops
    Ref<SceneObject> spawnPool;             // parent of the shots while they wait to be dropped; null: this shot itself

    using Projectile::Initialize;
    void Initialize(const ProjectileLaunch& launch) override;
    void Flying() override;
    void ActivateSpawns(const Spawns& spawnedProjectiles) override;
    void ReturnToPool() override;
    void PoolingSetup(float hitPoints, bool isFlyingLow) override;

private:
    void Drop();
    void TrailSpawnReturned(Projectile* spawn);

    float spawnTimer = 0;
    Spawns trailSpawns;                     // shots to drop; those that were dropped are in impactSpawn
};

/// Fire that a moving object, such as the weapon that fires it, leaves behind. It hurts along the line from its oldest to its
/// newest patch. After its time to live it lays no more patches and hurts nobody, and it ends when the last patch has faded.
class Trail : public Projectile {
public:
    float trailDamage = 666;                // damage in a second
    float trailWidth = 1;                   // units at the highest altitude, fewer at lower ones
    float trailEffectSpacing = 0.8f;        // units between two patches
    Ref<engine::ParticleSystem> trailEffectPrefab;
    int pooledTrailEffectsAmount = 8;

    using Projectile::Initialize;
    void Initialize(const ProjectileLaunch& launch) override;
    /// Lets the trail follow `parent`. From now on the trail belongs to that object, and rests there, not in the pool.
    void Initialize(const ProjectileLaunch& launch, SceneObject* parent);

    void Flying() override;
    bool CleanUpDelayed() override;
    void PostUpdate() override;
    bool InValidCollision(const Collider& ownCollider, const Collider& otherCollider) override;
    float DealDamage(IHasHealthHandler& unit) override;
    void PostCollisionDetected() override { state = ProjectileState::FLYING; }
    void ReturnToPool() override;
    void PoolingSetup(float hitPoints, bool isFlyingLow) override;

private:
    void GenerateTrailEffect();
    void TrailEffectHouskeeping();
    void RescaleCollider();
    void SetCollider(float length);
    void Stow(engine::ParticleSystem& effect);

    Effects effectsStorage;
    Effects activeTrailEffects;             // the oldest first
    Ref<SceneObject> trailAnchor;
    bool staysWithAnchor = false;
    bool hasLaidAny = false;
    Vec3 trailStartAnchor;                  // where the burning line begins: the first patch, later where a patch last went out
    Vec3 lastParticlePosition;              // where the burning line ends
    bool resetDamageTimer = false;
};

} // namespace Vask
