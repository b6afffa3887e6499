#pragma once

#include "core/types/EngineTypes.h"
#include "core/types/UnitTypes.h"

namespace engine {
class SceneObject;
}

namespace Vask {

struct ALTITUDE;
struct ImmunityData;
class Collider;
class ColliderHandler;
class DebuffHandler;
class HealthHandler;
class MotionHandler;
class ShootingHandler;
class VaskModularUnit;
class VaskTimeInformation;
class WeaponHandler;

/// What a unit shows to everybody, whatever it can do. All capabilities share it, so that who holds a target or a moving
/// object knows its side, its altitude and its modules without asking what it is.
class IVaskModularUnitInterface {
public:
    IVaskModularUnitInterface();
    virtual ~IVaskModularUnitInterface() = default;

    Ref<VaskModularUnit> rootUnit;          // who is credited with its hits: itself, or whoever it works for
    VaskTimeInformation* timeRef;           // the clock it lives by, never null
    ALTITUDE* altitude = nullptr;           // null until its kind has set one
    FACTION faction = FACTION::ALLIES;

    // Its modules; none where it lacks the capability.
    Ref<HealthHandler> healthHandler;
    Ref<MotionHandler> motionHandler;
    Ref<ShootingHandler> shootingHandler;
    Ref<WeaponHandler> weaponHandler;
    Ref<DebuffHandler> debuffHandler;
    Ref<ColliderHandler> colliderHandler;

    virtual engine::SceneObject* transform() const = 0;
};

/// It can be touched.
class IHasColliderHandler : public virtual IVaskModularUnitInterface {
public:
    /// In every frame in which the two overlap, for both sides.
    virtual void CollisionDetected(Collider& ownCollider, Collider& otherCollider) = 0;
};

/// It moves.
class IHasMotion : public virtual IVaskModularUnitInterface {
public:
    /// It leaps from point to point of its path.
    virtual bool isJumper() const { return false; }
    virtual void MakeJump(Vec3 /*nextPosition*/) {}
};

/// It can be hurt. Its health handler tells it so.
class IHasHealthHandler : public virtual IVaskModularUnitInterface {
public:
    virtual float GetCurrentHealth() const;
    /// Null when it withstands nothing.
    virtual const ImmunityData* GetImmunities() const { return nullptr; }
    /// 1 forces the immediate explosion.
    virtual void OnDeath(int forcedDeathType) = 0;
    virtual void OnDealDamage(float /*damageDealed*/, HealthHandler* /*healthHandler*/) {}
    virtual void OnHealUnit() {}
    virtual void OnDamagedUnit() {}
};

/// It can be weakened for a while. Each Set has its Reset with the same value; who does not override one is immune to it.
class IHasDebuffHandler : public virtual IVaskModularUnitInterface {
public:
    virtual void SetSlowDownSpeed(float /*speedModifier*/) {}
    virtual void ResetSlowDownSpeed(float /*speedModifier*/) {}
    virtual void SetSlowDownShootRate(float /*shootRateModifier*/) {}
    virtual void ResetSlowDownShootRate(float /*shootRateModifier*/) {}
    virtual void SetDamageMod(float /*damageModifier*/) {}
    virtual void ResetDamageMod(float /*damageModifier*/) {}
    virtual void SetKnockBack(float /*knockStrength*/, Vec2 /*direction*/, VaskTimeInformation* /*timeRef*/) {}
    virtual void SetDamageAmplifier(float /*newAmplifier*/) {}
    virtual void ResetDamageAmplifier() {}
    virtual void ApplyFreeze() {}
    virtual void RemoveFreeze() {}
    virtual void ApplyInstaDeathOnCrit() {}
    virtual void RemoveInstaDeathOnCrit() {}
    virtual void DecreaseAccuracy(float /*value*/) {}
    virtual void RemoveAccuracyDebuff(float /*value*/) {}
    virtual void IncreaseGhostCounter(int /*value*/, VaskModularUnit* /*unit*/) {}
    virtual void LowerGhostCounter(int /*value*/) {}
    virtual void ApplyInstaSlowFreeze(float /*duration*/, float /*speedModifier*/) {}
    virtual void RemoveSlowFreeze() {}
    /// Where the effects of debuffs hang.
    virtual engine::SceneObject* BaseEffectTransform() const { return transform(); }
};

/// It shoots.
class IHasWeaponHandler : public virtual IVaskModularUnitInterface {};

} // namespace Vask
