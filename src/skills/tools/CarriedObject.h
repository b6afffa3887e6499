#pragma once

#include "units/contacts/SimpleCollidingObject.h"

namespace Vask {

/// A ring or a shield around its spawner. It always stays the spawner's child, cannot be hurt, and is nobody's target.
class CarriedObject : public SimpleCollidingObject {
public:
    void Setup(const SimpleObjectSetup& setup) override;
    void Spawn(ALTITUDE* newAltitude, const IHaveRenderer* relativeTo) override;
    void Despawn() { ReturnToSpawner(); }

    void Tick() override;
    /// Keeps the object in the middle of its spawner, and level when the spawner banks.
    void Movement() override;

protected:
    /// Sets the collider's radius, in units of the world. The object's scale stays as it is.
    void SetRadius(float radius);

    float defaultColliderRadius = 0;        // the radius given to Setup
};

} // namespace Vask
