#pragma once

#include "missions/mapobjects/IBombingTarget.h"
#include "units/VaskModularUnit.h"
#include "units/health/DamageInfo.h"

namespace Vask {

class Boss_Carrier;
class HealthHandler;
class NPCAircraftInfoHUD;
class PointingArrowsController;
class WeakSpot;

/// Lets players bomb a lift of the carrier by hovering over it. Nothing but bombs can hurt the lift.
class CarrierShaftBombingTarget : public VaskModularUnit, public IHasColliderHandler, public IBombingTarget {
public:
    Ref<SceneObject> openSign;              // seen while the lift can be bombed
    Ref<SceneObject> scar;                  // seen from the first hit until the lift is destroyed

    int currentHits = 0;
    int requiredHits = 0;

    using VaskModularUnit::Initialize;
    void Initialize(Boss_Carrier* carrier, WeakSpot* shaft, int hitsToDestroy);
    void ToggleInteraction(bool interActionAllowed);
    /// Whether players can bomb the lift now.
    bool IsOpen() const;
    /// Called when the first phase ends. Leaves the lift one point of health, so that it can launch aircraft in the second.
    void BringMeNearDeath();

    void CollisionDetected(Collider& ownCollider, Collider& otherCollider) override;
    SceneObject* objectForExplosion() const override { return object; }
    SceneObject* objectForInteraction() const override { return object; }
    void Hit(int hitValue) override;
    bool IsGroundUnit() const override { return false; }

private:
    Ref<Boss_Carrier> boss;
    Ref<HealthHandler> health;              // of the lift
    engine::Block armour;                   // keeps all but bombs from hurting the lift
    Ref<PointingArrowsController> arrowsController;
    Ref<NPCAircraftInfoHUD> hpBar;
    DamageInfo dmgInfo;
};

} // namespace Vask
