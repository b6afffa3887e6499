#pragma once

#include "units/VaskModularUnit.h"

namespace Vask {

/// A point that leads a unit, such as the target of the snake's neck. Its motion runs on that unit's own handler.
class MovingObject : public VaskModularUnit, public IHasMotion {
public:
    void ActivateMe(VaskTimeInformation* clock, ALTITUDE* newAltitude, FACTION newFaction, MotionHandler* borrowedHandler);
};

} // namespace Vask
