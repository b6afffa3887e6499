#pragma once

#include "weapons/shots/BoomerangComponent.h"
#include "weapons/shots/Projectile.h"

namespace Vask {

/// Fire, poison, sparks: hurts everybody in it again and again for as long as it lasts.
class DamagingArea : public Projectile {
public:
    float damageTick = 0.3f;                // seconds from one hit to the next
    float damagePerSecond = -1;             // in place of the weapon's, when above 0
    bool isMobile = false;                  // it flies; else it stays where it was put
    float lifeTimeMin = 1;                  // seconds, unless the projectile has a time to live
    float lifeTimeMax = 1;
    float sizeModifierMin = 1;
    float sizeModifierMax = 1;
    bool startWithMaxSize = false;

    /// Draws it under everything at its altitude. Clips call this.
    void DrawBelow();
    void SetLifeTime(float lifeTime) { timeToLive = lifeTime; }

    using Projectile::Initialize;
    void Initialize(const ProjectileLaunch& launch) override;
    void Flying() override;
    void PostUpdate() override;
    bool InValidCollision(const Collider& ownCollider, const Collider& otherCollider) override;
    float DealDamage(IHasHealthHandler& unit) override;
    void PostCollisionDetected() override;
    void PoolingSetup(float hitPoints, bool isFlyingLow) override;

private:
    bool fliesOn = false;                   // in this flight
    float damageTimer = 0;                  // seconds since it has hurt anybody
    bool resetDamageTimer = false;          // it has hurt somebody since the last frame
};

/// Each one is drawn below those that were made before it.
class DamagingAreaPoison : public DamagingArea {
public:
    static constexpr int ORDER_CHANGE_STEP = -5;

    void PoolingSetup(float hitPoints, bool isFlyingLow) override;

private:
    static inline engine::Static<int> currentOrderStep = 0;
};

/// An area that another projectile releases.
class DamagingAreaSpawn : public DamagingArea {
public:
    bool isFloating = false;                // it lies on the ground, which scrolls along

    void Flying() override;
};

/// Goes to a place and hurts who comes near. It can be shot down.
class DamagingAreaToPosition : public DamagingArea {
public:
    Vec3 targetPosition;                    // set after the launch
    float damageAreaRadius = 1.5f;
    bool moveToPosition = true;

    void OnDeath(int forcedDeathType) override;
    void Flying() override;
    bool CleanUpDelayed() override;
    void PoolingSetup(float hitPoints, bool isFlyingLow) override;
    void PlayImpactSound(WeaponSounds, SceneObject*) override {}
};

/// Flies around and back.
class BoomerangDamagingArea : public DamagingArea {
public:
    bool allowLeavingBattleArea = false;    // until it has flown around
    Vec2 trajectory{2, 4};                  // half the width and half the length of its ellipse, at the highest altitude
    RotationType lookDirection = RotationType::FIXED;
    float rotationSpeed = 360;              // degrees a second

    using Projectile::Initialize;
    void Initialize(const ProjectileLaunch& launch) override;
    void Flying() override;

private:
    BoomerangComponent boomerangComponent;
};

} // namespace Vask
