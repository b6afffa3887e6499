#pragma once

#include "core/types/EngineTypes.h"

namespace Vask {

class Aircraft;

/// The players refuel friends in the air. So far none of them come.
class Mission_AirRefuel {
public:
    /// Null when none is flying.
    static Aircraft* GetClosestActiveTargetAircraft(Vec2 /*referencePosition*/) { return nullptr; }
};

} // namespace Vask
