#pragma once

#include "weapons/beams/AttachedShot.h"

namespace engine {
class LineRenderer;
}

namespace Vask {

/// A line from the weapon to the nearest unit in its way, which loses 3 % of the rolled damage every 0.03 s.
class LaserBeam : public AttachedShot {
public:
    float laserWidth = 0.5f;                // at the highest altitude
    Ref<engine::LineRenderer> laserBeam;
    Ref<SceneObject> endEffect;

    /// Lets it fade.
    void EndLaser();
    /// Goes off and on again `count` times within `duration` seconds, and is harmless meanwhile.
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
    /// For beams that go through everybody: deals the whole rolled damage, if the last hit is long enough ago.
    void Pierce(const Collider& ownCollider, const Collider& otherCollider);

private:
    void SetLaserBeamLength();
    void SetWidth(float width);
    void Burn();
    void UpdateFlicker();
    bool IsLetGo() const;

    float finalEndWith = 0;
    Quat initialRotation{1, 0, 0, 0};
    bool simulatePlayerControl = false;     // an enraged pilot does not let go

    // The nearest of the last frame's contacts.
    Ref<IHasHealthHandler> hit;
    Ref<SceneObject> hitPositionReference;
    float shortestDistance = fullLength;

    int flickerCount = 0;                   // dark phases to come
    bool inbetweenFlicker = false;          // it is lit
    float timeBetweenFlicker = 0;
    float flickerTimer = 0;
};

/// Goes through everybody, and deals its whole damage to each every 0.03 s.
class LaserCuttingBeam : public LaserBeam {
public:
    void Tick() override;
    void CollisionDetected(Collider& ownCollider, Collider& otherCollider) override { Pierce(ownCollider, otherCollider); }
};

/// Goes through everybody, and deals its whole damage to each in every frame.
class LaserStream : public LaserBeam {
public:
    bool resetDamageTimer = false;          // in its very first flight it hurts nobody for 0.03 s
    Ref<engine::ParticleSystem> additionalFxSystem;     // particles that race along the beam
    bool removeAdditionalFxFromRenderers = false;       // they keep the layers of their template

    void Tick() override;
    void CollisionDetected(Collider& ownCollider, Collider& otherCollider) override { Pierce(ownCollider, otherCollider); }
    void PoolingSetup(float hitPoints, bool isFlyingLow) override;
};

} // namespace Vask
