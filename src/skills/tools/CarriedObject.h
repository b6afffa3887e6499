#pragma once

#include "units/contacts/SimpleCollidingObject.h"

namespace Vask {

/// A ring or a shield around its spawner. It hangs there for good, cannot be hurt, and is nobody's target.
class CarriedObject : public SimpleCollidingObject {
public:
    void Setup(const SimpleObjectSetup& setup) override;
    void Spawn(ALTITUDE* newAltitude, const IHaveRenderer* relativeTo) override;
    void Despawn() { ReturnToSpawner(); }

    void Tick() override;
    /// It stays in the middle, and does not bank with its spawner.
    void Movement() override;

protected:
    /// Sets how far it touches others, in units of the world. Its picture stays as it is.
    void SetRadius(float radius);

    float defaultColliderRadius = 0;        // as it was set up
};

} // namespace Vask
