/*
 * Makes the satellite immortal during set-up, and on a contact lets the common aircraft handling
 * run first before killing it if a squad member touched it.
 */
#include "units/aircraft/SmallSatellite.h"

#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "wingmen/Wingman.h"

namespace Vask {

FIELDS(SmallSatellite, Aircraft)

void SmallSatellite::Initialize(const AircraftSetup& setup) {
    Aircraft::Initialize(setup);
    if (!healthHandler->isImmortal()) healthHandler->SetImmortal(true);
}

void SmallSatellite::CollisionDetected(Collider& ownCollider, Collider& otherCollider) {
    Aircraft::CollisionDetected(ownCollider, otherCollider);
    const bool flies = otherCollider.colliderType == ColliderType::PLAYER || otherCollider.colliderType == ColliderType::AIRCRAFT;
    if (!flies || CheckInValidCollision(ownCollider, otherCollider) || !otherCollider.colliderHandler) return;
    const Ref<IHasColliderHandler>& other = otherCollider.colliderHandler->colliderObject;
    // The collider type merely narrows the choice; the cast of the root unit decides, so other
    // aircraft leave the satellite alive.
    if (other && other->rootUnit.As<Wingman>()) healthHandler->KillIt(nullptr, true);
}

} // namespace Vask
