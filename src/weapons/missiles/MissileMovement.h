#pragma once

#include "weapons/shots/Projectile.h"

namespace Vask {

class FormationTarget;

/// A homing missile. It chooses a target when it is fired, and another one when that target is gone. It turns towards
/// its target for the `specialDuration` of the weapon's record, and then flies straight on.
class MissileMovement : public Projectile {
public:
    float rotationSpeed = 120;              // degrees a second
    /// For at most so many seconds after the launch, the missile also moves along with its weapon. Counts only if the missile's
    /// record has `rocketDelayAndShake` set.
    float timeTillLiftOff = 0.4f;
    bool spawnInMaxSize = false;
    bool affectsTargetOnly = false;

    void SelectNewTarget() { SelectTarget(); }
    void SetPlayerTarget(FormationTarget* newTarget);

    using Projectile::Initialize;
    void Initialize(const ProjectileLaunch& launch) override;
    void Emission() override;
    void Flying() override;
    void Impact() override;
    bool InValidCollision(const Collider& ownCollider, const Collider& otherCollider) override;

    /// Turns a missile's nose towards a point, by `maxDegrees` at most.
    static void TurnTowards(SceneObject& missile, Vec3 point, float maxDegrees);

protected:
    virtual void FocusOnTarget();
    /// Returns null if the missile has no target.
    virtual SceneObject* GetTargetTransform() const;
    virtual void SelectTarget();

    virtual bool IsSteering() const { return targetingTimer <= targetingDuration; }
    /// Whether the missile is far off the battle area, and no longer steers back.
    bool IsLost() const { return !IsSteering() && TooFarAwayFromBattleArea(); }
    void DragTheRocket();

    float targetingDuration = 0;            // seconds
    float targetingTimer = 0;
    Ref<IHasHealthHandler> enemyTarget;     // the target of a missile of the players' side
    Ref<FormationTarget> playerTarget;      // the target of all other missiles
    Ref<VaskModularUnit> targetCollider;    // the only unit that the missile can hit; null: it can hit any
    bool isDraging = false;

private:
    void SelectEnemy();

    Vec3 previousWeaponPosition;
};

/// A missile of guns on the ground.
class GroundUnitMissile : public MissileMovement {
public:
    using Projectile::Initialize;
    void Initialize(const ProjectileLaunch& launch) override;
};

/// A missile that splits when its time to live is over, and only then.
class ClusterRocket : public MissileMovement {
public:
    void ActivateSpawns(const Spawns& spawnedProjectiles) override;
};

/// What a ClusterRocket splits into.
class ClusterRocketSpawn : public MissileMovement {};

/// A missile that takes off tilted and harmless, grows until it has flown `emissionDistance`, and then steers and speeds up.
class FlexibleRocket : public MissileMovement {
public:
    float accelerationDuringFlight = 1;     // units/s²
    float emissionDistance = 2;             // units at the highest altitude, fewer at lower ones
    Vec3 initialScale;
    Vec3 initialTilt;                       // degrees
    bool isTargeting = true;

    using Projectile::Initialize;
    void Initialize(const ProjectileLaunch& launch) override;
    void Emission() override;
    void Flying() override;
    bool InValidCollision(const Collider& ownCollider, const Collider& otherCollider) override;

protected:
    void FocusOnTarget() override;
    bool IsSteering() const override { return isTargeting && MissileMovement::IsSteering(); }

private:
    Vec3 initialEmissionScale;
    Vec3 initialTiltStart;
    Vec3 initialTiltFinal;
};

} // namespace Vask
