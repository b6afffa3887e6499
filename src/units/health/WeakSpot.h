#pragma once

#include "database/units/DebuffData.h"
#include "engine/object/Event.h"
#include "units/VaskModularUnit.h"
#include "units/contacts/Collider.h"
#include "units/health/DamageInfo.h"
#include "world/layers/IHaveRenderer.h"

namespace Vask {

class Switcher;
class WeaponSlot;
struct WeakSpotData;

/// A part of a larger unit that is shot off by itself, with the weapons on it: a turret, an engine, a wing. It stays on the
/// unit when it is destroyed, and the unit may bring it back.
class WeakSpot : public VaskModularUnit, public IHasHealthHandler, public IHasColliderHandler, public IHasDebuffHandler,
                 public IHasMotion, public IHaveRenderer {
public:
    Ref<VaskModularUnit> unit;                          // that carries it
    bool isOptional = false;                            // the unit can die while this still stands
    bool isDead = true;                                 // destroyed or switched off
    ImmunityData immunities;
    float collisionDamage = 666;                        // for aircraft that touch it
    std::vector<Ref<WeaponSlot>> attachedWeaponSlots;
    Ref<Switcher> replacementAfterDeath;                // shows its wreck
    bool turnOffColliders = true;                       // when it is destroyed
    bool BlockHidingWeaponSlotOnDeath = false;
    std::vector<CollisionAbortRule> collisionAbortRules;

    engine::Event<bool, DamageInfo*> onWeakSpotDestroyed;       // whether it was optional, and the hit
    engine::Event<Projectile*, Vec2> OnProjectileImpact;        // a shot at its altitude touches it; with the vector from the shot to it

    /// Makes a weak spot, switched off. Its weapons are taken from `weaponSlots`, or from the unit's own if that is empty.
    /// Returns null, and logs it, if the unit has no such part.
    static WeakSpot* CreateWeakSpot(const WeakSpotData& data, VaskModularUnit* unit, float healthModifier,
                                    const std::vector<Ref<WeaponSlot>>& weaponSlots = {});
    void ToggleWeakSpot(bool enable, bool toggleCollider);
    /// As if it had been shot off.
    void DestroyWeakSpot(int forcedDeathType);

    const ImmunityData* GetImmunities() const override { return &immunities; }
    bool CanBeRammed() const override { return false; }
    void OnDeath(int) override {}
    void CollisionDetected(Collider& ownCollider, Collider& otherCollider) override;

    void SetDamageAmplifier(float newAmplifier) override;
    void ResetDamageAmplifier() override { SetDamageAmplifier(1); }
    void ApplyFreeze() override;
    void RemoveFreeze() override;
    void ApplyInstaDeathOnCrit() override;
    void RemoveInstaDeathOnCrit() override;
    SceneObject* BaseEffectTransform() const override { return unit->object; }

    ALTITUDE* Altitude() const override { return altitude; }
    void SetAltitude(ALTITUDE* newAltitude) override { altitude = newAltitude; }

private:
    void AttachWeapons(const WeakSpotData& data, const std::vector<Ref<WeaponSlot>>& weaponSlots);
    void InitializeModules(const WeakSpotData& data, float healthModifier);
    std::vector<SceneObject*> HighlightTargetsOf(const WeakSpotData& data) const;

    void Ram(Collider& ownCollider, VaskModularUnit& other);
    void NoticeProjectile(Projectile& projectile);
    void InstantDeathOnBeingCrited(DamageInfo* record);

    DamageInfo dmgInfo;                                 // of its collisions
};

} // namespace Vask
