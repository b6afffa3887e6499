#pragma once

#include "database/DebuffData.h"
#include "engine/object/Event.h"
#include "units/VaskModularUnit.h"

namespace Vask {

class DamageInfo;
struct WeakSpotData;

/// A part of a unit that is shot off by itself.
class WeakSpot : public VaskModularUnit, public IHasHealthHandler, public IHasColliderHandler, public IHasDebuffHandler,
                 public IHasMotion {
public:
    Ref<VaskModularUnit> unit;              // whose part it is
    bool isOptional = false;                // the unit dies without it being destroyed
    ImmunityData immunities;
    engine::Event<bool, DamageInfo*> onWeakSpotDestroyed;       // whether it was optional, and the hit

    /// Null when the unit has no such part.
    static WeakSpot* CreateWeakSpot(const WeakSpotData& data, VaskModularUnit* unit, float healthModifier);
    void ToggleWeakSpot(bool enable, bool toggleCollider);

    const ImmunityData* GetImmunities() const override { return &immunities; }
    bool CanBeRammed() const override { return false; }
    void OnDeath(int) override {}
    void CollisionDetected(Collider&, Collider&) override {}
};

} // namespace Vask
