#pragma once

#include "engine/base/Curve.h"
#include "engine/base/Static.h"
#include "weapons/missiles/MissileMovement.h"

namespace Vask {

class Wingman;
enum class DebuffEffectType : std::int32_t;

/// A missile of the wolves. It cannot be shot down, and hits only pilots and other ghost missiles: two that meet destroy each
/// other. The health that a pilot loses goes to the alpha wolf or to the missile's shooter.
class GhostMissile : public MissileMovement {
public:
    float ghostMissileHealingFactor = 2;    // health that the shooter gains for each point of damage; not used for the alpha wolf
    bool specialWolfPackHeal = true;        // the damage heals the alpha wolf instead of the shooter

    using Projectile::Initialize;
    void Initialize(const ProjectileLaunch& launch) override;
    bool NoLongerVisibleCheck() override { return IsLost(); }
    bool InValidCollision(const Collider& ownCollider, const Collider& otherCollider) override;
    float DealDamage(IHasHealthHandler& unit) override;
    void OnCollision(IHasHealthHandler& unit) override;
    void SimulateImpact() override;
    void PoolingSetup(float hitPoints, bool isFlyingLow) override;
};

/// A missile that homes in on a single pilot, and hits nobody else. Call SentenceConvict with this pilot right after the launch.
/// A missile that flies for even one frame without a living pilot as its target never steers again.
class JudgementMissile : public MissileMovement {
public:
    void SentenceConvict(Wingman* newConvict);

    void PostInitialization() override;
    bool InValidCollision(const Collider& ownCollider, const Collider& otherCollider) override;

protected:
    void FocusOnTarget() override;
    SceneObject* GetTargetTransform() const override;
    void SelectTarget() override;

private:
    Ref<Wingman> convict;
};

/// A missile that swings aside before it homes in on its target. If it hits the snake, the snake eats it and gains health.
class SnakeMeteor : public MissileMovement {
public:
    Effects healingEfffects;
    float orbitDuration = 1;                // seconds
    float orbitSpeed = 4;                   // units a second to the side; falls to 0 within orbitDuration

    using Projectile::Initialize;
    void Initialize(const ProjectileLaunch& launch) override;
    void Emission() override;
    bool InValidCollision(const Collider& ownCollider, const Collider& otherCollider) override;
    float DealDamage(IHasHealthHandler& unit) override;

private:
    float orbitTimer = 0;
};

/// A rocket that hits only players, and cannot be shot down. When a player with the debuff `vulnerability` touches it,
/// the player loses the debuff, and the rocket crashes.
class AchillesMissile : public FlexibleRocket {
public:
    static constexpr float CRASH_DURATION = 1;          // seconds
    static constexpr float CRASH_FINAL_SCALE = 0.5f;
    static constexpr float CRASH_SPEED_FACTOR = 0.5f;

    DebuffEffectType vulnerability{};
    Ref<engine::ParticleSystem> vulnerabilityEffect;

    using Projectile::Initialize;
    void Initialize(const ProjectileLaunch& launch) override;
    void Flying() override;
    bool NoLongerVisibleCheck() override { return IsLost(); }
    bool InValidCollision(const Collider& ownCollider, const Collider& otherCollider) override;
    void ReturnToPool() override;
    void PoolingSetup(float hitPoints, bool isFlyingLow) override;

private:
    void Crash();

    bool gotDeactivated = false;
    float crashingTimer = 0;
    Vec3 crashingShiver;
};

/// A missile of the scorpion. It climbs, flies to its target without touching anybody, and bursts into harmful clouds. There
/// are six targets around the lower half of the battle area. Each missile takes the next of them, and strays a little.
class GraphicMissile : public Projectile {
public:
    static constexpr float EMISSION_RADIUS_START_SIZE = 0.95f;
    static constexpr float EMISSION_RADIUS_DECREASE = 0.2f;

    engine::Curve flightCurve = engine::Curve::Linear();    // fractions of maxTilt and takeOffScaleDelta during the climb
    float takeOffScaleDelta = 0;
    float maxTilt = 18;                     // degrees
    float distanceTillTravelAltitude = 3;
    float rotationSpeed = 120;              // degrees a second
    float cloudDamageRadiusMin = 1;
    float cloudDamageRadiusMax = 1;

    /// Moves the six targets a step towards the middle of the battle area. After the last step they start at its edge again.
    static void DecreaseEmissionRadius();
    /// Removes the missile and its clouds.
    void EndSpawnedImpactProjectiles();

    using Projectile::Initialize;
    void Initialize(const ProjectileLaunch& launch) override;
    void Emission() override;
    void Flying() override;
    bool NoLongerVisibleCheck() override { return false; }
    void PoolingSetup(float hitPoints, bool isFlyingLow) override;

private:
    Vec3 GetTarget() const;

    Vec3 target;

    static inline engine::LevelStatic<float> emissionRadius = EMISSION_RADIUS_START_SIZE;
    static inline engine::LevelStatic<int> relativeTargetCounter = 0;
};

} // namespace Vask
