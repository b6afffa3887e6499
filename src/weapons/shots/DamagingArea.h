#pragma once

#include "weapons/shots/BoomerangComponent.h"
#include "weapons/shots/Projectile.h"

namespace Vask {

/// An area of fire, poison or sparks. For as long as it lasts, it hurts the units of other sides in it again and again.
class DamagingArea : public Projectile {
public:
    float damageTick = 0.3f;                // seconds from one hit to the next
    float damagePerSecond = -1;             // 0 or below: the weapon's damage is used, also per second
    bool isMobile = false;                  // the area flies; otherwise it stays where it was released
    float lifeTimeMin = 1;                  // seconds; if `timeToLiveMinMax` is set, it replaces both
    float lifeTimeMax = 1;
    float sizeModifierMin = 1;
    float sizeModifierMax = 1;
    bool startWithMaxSize = false;

    /// Draws the area under the aircraft at its altitude, except for those with `isMassive`. Animation clips can call this.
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
    bool fliesOn = false;                   // `isMobile` for this flight; the weapon's record can also set it
    float damageTimer = 0;                  // seconds since the area last hurt a unit
    bool resetDamageTimer = false;          // the area has hurt a unit since the last frame
};

/// A cloud of poison. Each cloud is drawn below those that were made earlier.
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
    bool isFloating = false;                // the area lies on the ground, and scrolls with it

    void Flying() override;
};

/// An area that moves to a place, and hurts units that come near. It can be shot down.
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

/// An area that flies like a boomerang: nearly once around an ellipse, and then straight on.
class BoomerangDamagingArea : public DamagingArea {
public:
    bool allowLeavingBattleArea = false;    // while it flies around the ellipse, the area may leave the battle area
    Vec2 trajectory{2, 4};                  // half the ellipse's width and length at the highest altitude; less at lower ones
    RotationType lookDirection = RotationType::FIXED;
    float rotationSpeed = 360;              // degrees a second

    using Projectile::Initialize;
    void Initialize(const ProjectileLaunch& launch) override;
    void Flying() override;

private:
    BoomerangComponent boomerangComponent;
};

} // namespace Vask
