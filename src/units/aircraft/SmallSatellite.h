#pragma once

#include "units/aircraft/Aircraft.h"

namespace Vask {

/// No shot hurts it. It dies when a pilot rams it, or when a ring sweeps over it.
class SmallSatellite : public Aircraft {
public:
    using Aircraft::Initialize;
    void Initialize(const AircraftSetup& setup) override;
    void CollisionDetected(Collider& ownCollider, Collider& otherCollider) override;
};

} // namespace Vask
