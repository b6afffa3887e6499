#pragma once

#include "weapons/shots/Explosion.h"

namespace Vask {

class SonicRingMesh;

/// A circle, or an arc with its middle straight ahead, that grows from where it was fired until it has left the view. A circle
/// hits each unit inside it once, even one that enters behind its edge. An arc hits only with its edge. Derived classes draw it.
class ShockWave : public Projectile {
public:
    static constexpr float INITIAL_RADIUS = 1.5f;       // the collider's radius is larger than `radius` by this

    float degreeForSegment = 360;
    float radius = 0;

    bool ValidCollision(const Collider& ownCollider, const Collider& otherCollider) {
        return state != ProjectileState::CLEANUP && !InValidCollision(ownCollider, otherCollider);
    }

    using Projectile::Initialize;
    void Initialize(const ProjectileLaunch& launch) override;
    bool NoLongerVisibleCheck() override;
    bool InValidCollision(const Collider& ownCollider, const Collider& otherCollider) override;
    void OnCollision(IHasHealthHandler& unit) override { alreadyDamaged.Add(unit); }
    void PostCollisionDetected() override { state = isSpent ? ProjectileState::CLEANUP : ProjectileState::FLYING; }
    void SimulateImpact() override;
    void PoolingSetup(float hitPoints, bool isFlyingLow) override;

protected:
    void Grow(float distance);
    /// Makes the wave's picture a child of the battle area instead of the projectile, whose scale would change its size.
    void SetOut(SceneObject& look) const;

    Vec3 emissionSpot;

private:
    bool IsOnFrontOfArc(Vec2 point) const;

    AlreadyDamaged alreadyDamaged;
    bool isSpent = false;
};

/// Which projectiles follow a ring as its ripples: blue sonic waves, yellow light bombs, or the same kind as the ring.
ENUM(RingColor, BLUE, YELLOW, SAME)

/// A wave drawn as a mesh. Ripples follow it, and hurt nobody. Unless `constantSpeed` is set, each ripple is slower and fainter
/// than the one before.
class RingShot : public ShockWave {
public:
    static constexpr float RIPPLE_PAUSE_STEP_DURATION = 0.05f;

    int rippleCount = 3;
    RingColor rippleColor = RingColor::BLUE;
    float rippleMinSpeedFactor = 0.5f;      // speed of the last ripple, as a part of the ring's
    bool constantSpeed = false;             // all ripples are as fast as the ring
    bool invisibleRing = false;
    Color fullColor;

    using Projectile::Initialize;
    void Initialize(const ProjectileLaunch& launch) override;
    void Flying() override;
    void ReturnToPool() override;
    void PoolingSetup(float hitPoints, bool isFlyingLow) override;

private:
    void SendRipple(int number);
    void Show(bool visible);

    Ref<SonicRingMesh> visualRing;          // the ring's picture
    bool isRipple = false;                  // makes the next launch a ripple
    float rippleSpeedModifier = 1;          // the ripple's speed, as a part of the ring's; also its opacity
    float rippleEmissionPause = 0;          // seconds until the ripple begins to grow
    bool isSeen = true;                     // false if the current launch of the ring is invisible
};

/// A ring that never hits bosses, may fight for another side than its shooter, and ends when it hits a satellite.
class RingShotSpecial : public RingShot {
public:
    bool overrideFaction = false;
    FACTION newFaction = FACTION::ALLIES;

    using Projectile::Initialize;
    void Initialize(const ProjectileLaunch& launch) override;
    bool InValidCollision(const Collider& ownCollider, const Collider& otherCollider) override;
    float DealDamage(IHasHealthHandler& unit) override;
};

/// A wave drawn as particles. The particle system grows with the wave.
class ParticleRingShot : public ShockWave {
public:
    Ref<engine::ParticleSystem> stretchedFx;

    using Projectile::Initialize;
    void Initialize(const ProjectileLaunch& launch) override;
    void Flying() override;
    bool CleanUpDelayed() override;
    void ReturnToPool() override;

private:
    void Stretch();

    float cleanUpTimer = 0;                 // once the wave has ended: seconds left until it returns to the pool
};

} // namespace Vask
