#pragma once

#include "units/VaskModularUnit.h"

namespace Vask {

/// A bare point that a motion can move. The motion runs on another unit's handler, and that unit follows by its own means.
class MovingObject : public VaskModularUnit, public IHasMotion {
public:
    void ActivateMe(VaskTimeInformation* clock, ALTITUDE* newAltitude, FACTION newFaction, MotionHandler* borrowedHandler);
};

} // namespace Vask
