#pragma once

#include "units/aircraft/Aircraft.h"

namespace Vask {

/// A satellite that no shot can hurt. It is destroyed when a pilot of the squad rams it, or when a ShockWave touches it.
class SmallSatellite : public Aircraft {
public:
    using Aircraft::Initialize;
    void Initialize(const AircraftSetup& setup) override;
    void CollisionDetected(Collider& ownCollider, Collider& otherCollider) override;
};

} // namespace Vask
