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

/// What every unit has, whatever it can do. All capabilities below derive from it, so that code which holds only a target or
/// a moving object can still read its side, its altitude and its modules.
class IVaskModularUnitInterface {
public:
    IVaskModularUnitInterface();
    virtual ~IVaskModularUnitInterface() = default;

    Ref<VaskModularUnit> rootUnit;          // this unit; for a Shooter, the unit that carries it
    VaskTimeInformation* timeRef;           // the clock of the unit's movements and timers, never null
    ALTITUDE* altitude = nullptr;           // null until it is set; some classes never set it
    FACTION faction = FACTION::ALLIES;

    // The unit's modules. Null if the unit lacks the capability.
    Ref<HealthHandler> healthHandler;
    Ref<MotionHandler> motionHandler;
    Ref<ShootingHandler> shootingHandler;
    Ref<WeaponHandler> weaponHandler;
    Ref<DebuffHandler> debuffHandler;
    Ref<ColliderHandler> colliderHandler;

    virtual engine::SceneObject* transform() const = 0;
};

/// A unit that others can touch.
class IHasColliderHandler : public virtual IVaskModularUnitInterface {
public:
    /// Called for both units, in every frame in which the two colliders overlap.
    virtual void CollisionDetected(Collider& ownCollider, Collider& otherCollider) = 0;
};

/// A unit that moves.
class IHasMotion : public virtual IVaskModularUnitInterface {
public:
    /// Whether the unit can jump along its flight path: with MakeJump it vanishes, and appears at another point a while later.
    virtual bool isJumper() const { return false; }
    virtual void MakeJump(Vec3 /*nextPosition*/) {}
};

/// A unit that can be hurt. Its health handler calls the functions whose names begin with On.
class IHasHealthHandler : public virtual IVaskModularUnitInterface {
public:
    virtual float GetCurrentHealth() const;
    /// Null if the unit has no immunities.
    virtual const ImmunityData* GetImmunities() const { return nullptr; }
    /// Lets the unit die: in its own way if `forcedDeathType` is 0, by exploding at once if it is DamageInfo::ExplodeAtOnce.
    virtual void OnDeath(int forcedDeathType) = 0;
    /// Called when HealthHandler::DealDamage has taken health, but not after its KillIt or ForcedDamage. `healthHandler` is the
    /// unit's own.
    virtual void OnDealDamage(float /*damageDealed*/, HealthHandler* /*healthHandler*/) {}
    virtual void OnHealUnit() {}
    virtual void OnDamagedUnit() {}
};

/// A unit that debuffs can weaken for a while. Of each pair of functions, the second undoes the first if it gets the same value.
/// A class that does not override a pair is immune to that debuff.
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
    /// The object to which the effects of debuffs are attached.
    virtual engine::SceneObject* BaseEffectTransform() const { return transform(); }
};

/// A unit that shoots.
class IHasWeaponHandler : public virtual IVaskModularUnitInterface {};

} // namespace Vask
