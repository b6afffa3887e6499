#pragma once

#include "weapons/shots/Projectile.h"

namespace Vask {

enum class SoundFxLabel : std::int32_t;

/// Remembers the units that a blast has hurt, so that it hurts each only once.
class AlreadyDamaged {
public:
    void Clear() { units.clear(); }
    void Reserve(int count) { units.reserve(std::size_t(count)); }
    void Add(const IVaskModularUnitInterface& unit) { units.push_back(unit.healthHandler); }
    /// False for units without health.
    bool Contains(const Collider& collider) const;

private:
    std::vector<Ref<HealthHandler>> units;
};

/// The blast that a projectile carries along and sets off when it strikes. In the next frame it hurts all units of other
/// sides within its radius, less towards the edge.
class Explosion : public Projectile {
public:
    float explosionRadius = 3;              // units
    float minDamagePercentage = 0.3f;       // damage at the edge, as a fraction of that in the middle
    bool useAdditionalSfx = false;
    SoundFxLabel additionalSfx{};

    /// Attaches the blast to the projectile that carries it. With a radius of 0 or less the blast keeps its former radius.
    void PreInitialize(Projectile& explosionSpawner, float radius, float minDamage);

    using Projectile::Initialize;
    void Initialize(const ProjectileLaunch& launch) override;
    void Tick() override;
    void Flying() override { nextState = ProjectileState::IMPACT; }
    void Impact() override;
    void CleanUp() override;
    bool InValidCollision(const Collider& ownCollider, const Collider& otherCollider) override;
    float DealDamage(IHasHealthHandler& unit) override;
    void PostCollisionDetected() override;
    void ReturnToPool() override;
    void PoolingSetup(float hitPoints, bool isFlyingLow) override;
    void PlayImpactSound(WeaponSounds, SceneObject*) override {}

protected:
    void EquipForFlight() override {}

private:
    ProjectileState nextState = ProjectileState::FLYING;    // the state from the next frame on
    AlreadyDamaged alreadyDamaged;
    float maxDamage = 0;
    float minDamage = 0;
    float tempDistanceAdjustment = 0;       // radius of the collider that the blast touches now
    Ref<Projectile> carrier;
};

} // namespace Vask
