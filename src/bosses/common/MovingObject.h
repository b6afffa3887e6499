#pragma once

#include "units/VaskModularUnit.h"

namespace Vask {

/// An invisible point that a unit flies after, such as Snake::motionTarget. The unit's own motion handler moves the point.
class MovingObject : public VaskModularUnit, public IHasMotion {
public:
    void ActivateMe(VaskTimeInformation* clock, ALTITUDE* newAltitude, FACTION newFaction, MotionHandler* borrowedHandler);
};

} // namespace Vask
