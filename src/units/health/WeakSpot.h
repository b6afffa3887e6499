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

/// A part of a larger unit that can be destroyed by itself, with the weapons on it: a turret, an engine, a wing. The wreck stays
/// on the unit, which may restore the part.
class WeakSpot : public VaskModularUnit, public IHasHealthHandler, public IHasColliderHandler, public IHasDebuffHandler,
                 public IHasMotion, public IHaveRenderer {
public:
    Ref<VaskModularUnit> unit;                          // the unit that carries this weak spot
    bool isOptional = false;                            // the unit can die without losing this weak spot
    bool isDead = true;                                 // destroyed or switched off
    ImmunityData immunities;
    float collisionDamage = 666;                        // to aircraft that touch this weak spot
    std::vector<Ref<WeaponSlot>> attachedWeaponSlots;
    Ref<Switcher> replacementAfterDeath;                // shows the wreck of this part
    bool turnOffColliders = true;                       // whether destruction also disables the colliders
    bool BlockHidingWeaponSlotOnDeath = false;
    std::vector<CollisionAbortRule> collisionAbortRules;

    engine::Event<bool, DamageInfo*> onWeakSpotDestroyed;       // passes `isOptional` and the record of the deadly hit, or null
    // Raised when a shot at the same altitude touches this weak spot, with the vector from the shot to the weak spot.
    engine::Event<Projectile*, Vec2> OnProjectileImpact;

    /// Makes a weak spot, switched off. Its weapons come from `weaponSlots`, or from the unit's own slots if that list is empty.
    /// Returns null, and logs it, if the unit has no such part.
    static WeakSpot* CreateWeakSpot(const WeakSpotData& data, VaskModularUnit* unit, float healthModifier,
                                    const std::vector<Ref<WeaponSlot>>& weaponSlots = {});
    void ToggleWeakSpot(bool enable, bool toggleCollider);
    /// Shows the wreck, hides the weapons, and raises onWeakSpotDestroyed. Does not change the health.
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

    DamageInfo dmgInfo;                                 // for units that this weak spot rams
};

} // namespace Vask
