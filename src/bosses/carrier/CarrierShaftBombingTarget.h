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

/// A lift of the carrier, as bombs see it: nothing else can hurt it. Who hovers over it loads a bomb.
class CarrierShaftBombingTarget : public VaskModularUnit, public IHasColliderHandler, public IBombingTarget {
public:
    Ref<SceneObject> openSign;              // seen while it can be bombed
    Ref<SceneObject> scar;                  // seen from the first hit on

    int currentHits = 0;
    int requiredHits = 0;

    using VaskModularUnit::Initialize;
    void Initialize(Boss_Carrier* carrier, WeakSpot* shaft, int hitsToDestroy);
    void ToggleInteraction(bool interActionAllowed);
    /// It waits for players.
    bool IsOpen() const;
    /// The fight has gone on: what is left of it hangs by a thread.
    void BringMeNearDeath();

    void CollisionDetected(Collider& ownCollider, Collider& otherCollider) override;
    SceneObject* objectForExplosion() const override { return object; }
    SceneObject* objectForInteraction() const override { return object; }
    void Hit(int hitValue) override;
    bool IsGroundUnit() const override { return false; }

private:
    Ref<Boss_Carrier> boss;
    Ref<HealthHandler> health;              // the shaft's
    engine::Block armour;                   // of it, between two bombs
    Ref<PointingArrowsController> arrowsController;
    Ref<NPCAircraftInfoHUD> hpBar;
    DamageInfo dmgInfo;
};

} // namespace Vask
