#pragma once

#include "weapons/shots/Projectile.h"

namespace Vask {

class FormationTarget;

/// A homing missile. It chooses somebody when it is fired, turns towards them for the record's `specialDuration`, and then
/// flies straight on.
class MissileMovement : public Projectile {
public:
    float rotationSpeed = 120;              // degrees a second
    float timeTillLiftOff = 0.4f;           // seconds in which its weapon carries it along, if its record says so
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
    /// Null when it has none.
    virtual SceneObject* GetTargetTransform() const;
    virtual void SelectTarget();

    virtual bool IsSteering() const { return targetingTimer <= targetingDuration; }
    /// Whether it has missed, and will not turn back. For missiles that may leave the playfield.
    bool IsLost() const { return !IsSteering() && TooFarAwayFromBattleArea(); }
    void DragTheRocket();

    float targetingDuration = 0;            // seconds
    float targetingTimer = 0;
    Ref<IHasHealthHandler> enemyTarget;     // the target of a missile of the players' side
    Ref<FormationTarget> playerTarget;      // the target of all other missiles
    Ref<VaskModularUnit> targetCollider;    // the only unit that it hits; null for any
    bool isDraging = false;

private:
    void SelectEnemy();

    Vec3 previousWeaponPosition;
};

/// Fired by guns on the ground.
class GroundUnitMissile : public MissileMovement {
public:
    using Projectile::Initialize;
    void Initialize(const ProjectileLaunch& launch) override;
};

/// Splits at the end of its time, and only then.
class ClusterRocket : public MissileMovement {
public:
    void ActivateSpawns(const Spawns& spawnedProjectiles) override;
};

/// What a ClusterRocket splits into.
class ClusterRocketSpawn : public MissileMovement {};

/// Takes off tilted and harmless, grows over a distance of its own, and then steers and speeds up.
class FlexibleRocket : public MissileMovement {
public:
    float accelerationDuringFlight = 1;     // units/s²
    float emissionDistance = 2;             // at the highest altitude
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
