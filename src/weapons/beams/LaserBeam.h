#pragma once

#include "weapons/beams/AttachedShot.h"

namespace engine {
class LineRenderer;
}

namespace Vask {

/// A beam from the weapon to the nearest unit in its way. Every 0.03 s it deals 3 % of its damage to that unit.
class LaserBeam : public AttachedShot {
public:
    float laserWidth = 0.5f;                // in units at the highest altitude; less at lower ones
    Ref<engine::LineRenderer> laserBeam;
    Ref<SceneObject> endEffect;

    /// Lets the beam fade.
    void EndLaser();
    /// Switches the beam off and on again `count` times within `duration` seconds. All that time it is harmless.
    void Flicker(int count, float duration);
    void ResetFlicker();
    void ChangeLayer(ALTITUDE* newAltitude);

    using Projectile::Initialize;
    void Initialize(const ProjectileLaunch& launch) override;
    void Tick() override;
    void Emission() override;
    void Flying() override;
    void CleanUp() override;
    void CollisionDetected(Collider& ownCollider, Collider& otherCollider) override;
    bool InValidCollision(const Collider& ownCollider, const Collider& otherCollider) override;
    void ReturnToPool() override;

protected:
    static constexpr float fullLength = 30;

    void OnShooterDeath() override;
    void OnAltitudeChange(ALTITUDE* newAltitude) override { ChangeLayer(newAltitude); }
    /// Deals the whole damage to the touched unit if `damageTimer` has reached 0.03 s. For beams that go through all units.
    void Pierce(const Collider& ownCollider, const Collider& otherCollider);

private:
    void SetLaserBeamLength();
    void SetWidth(float width);
    void Burn();
    void UpdateFlicker();
    bool IsLetGo() const;

    float finalEndWith = 0;
    Quat initialRotation{1, 0, 0, 0};
    bool simulatePlayerControl = false;     // the pilot is enraged: letting go of the fire button does not end the beam

    // The nearest unit that the beam touched in the last frame.
    Ref<IHasHealthHandler> hit;
    Ref<SceneObject> hitPositionReference;
    float shortestDistance = fullLength;

    int flickerCount = 0;                   // dark phases left, including the current one
    bool inbetweenFlicker = false;          // the beam is lit
    float timeBetweenFlicker = 0;
    float flickerTimer = 0;
};

/// A beam that goes through all units, and deals its whole damage to each of them every 0.03 s.
class LaserCuttingBeam : public LaserBeam {
public:
    void Tick() override;
    void CollisionDetected(Collider& ownCollider, Collider& otherCollider) override { Pierce(ownCollider, otherCollider); }
};

/// A beam that goes through all units, and deals its whole damage to each of them in every frame.
class LaserStream : public LaserBeam {
public:
    bool resetDamageTimer = false;          // the first time that this object is fired, the beam is harmless for 0.03 s
    Ref<engine::ParticleSystem> additionalFxSystem;     // particles that race along the beam
    bool removeAdditionalFxFromRenderers = false;       // the particles keep the layers of their template

    void Tick() override;
    void CollisionDetected(Collider& ownCollider, Collider& otherCollider) override { Pierce(ownCollider, otherCollider); }
    void PoolingSetup(float hitPoints, bool isFlyingLow) override;
};

} // namespace Vask
