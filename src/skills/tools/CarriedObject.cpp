/*
 * Keeps an object centred on its spawner, as a child of it. Setup makes that bond once, Spawn
 * brings the object into play, and Tick holds it in place until isDead is set.
 */
#include "skills/tools/CarriedObject.h"

#include "core/VaskUtil.h"
#include "engine/object/Fields.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"

namespace Vask {

FIELDS(CarriedObject, SimpleCollidingObject)

void CarriedObject::Setup(const SimpleObjectSetup& setup) {
    SimpleObjectSetup neverParked = setup;
    neverParked.spawner = nullptr;
    SimpleCollidingObject::Setup(neverParked);
    VaskUtil::SetParentReset(object, setup.spawner.Get());
    healthHandler->SetImmortal(true);
    defaultColliderRadius = setup.colliderRadius;
}

void CarriedObject::Spawn(ALTITUDE* newAltitude, const IHaveRenderer* relativeTo) {
    isDead = false;
    SetNewAltitude(newAltitude, relativeTo);
    object->SetLocalScale(Vec3(1));         // its parent, the spawner, is already scaled to the altitude
    // The qualified name runs this class's version even if a derived class overrides Movement,
    // whereas Tick calls the override.
    CarriedObject::Movement();
    ToggleVisibility(true);
    colliderHandler->EnableAllColliders(false);
    SetGotActivated(true);
}

void CarriedObject::Tick() {
    if (!isDead) Movement();
}

void CarriedObject::Movement() {
    object->SetLocalPosition(Vec3(0));
    // The position is local but the rotation is global, which cancels the banking inherited from
    // the parent.
    object->SetRotation(Quat(1, 0, 0, 0));
}

void CarriedObject::SetRadius(float radius) { colliderHandler->Colliders.front()->mainColliderRadius = radius; }

} // namespace Vask
