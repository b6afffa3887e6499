#pragma once

#include "units/VaskModularUnit.h"

namespace Vask {

/// An invisible point that a unit's body follows, such as Snake::motionTarget. The unit's motion handler moves only this point.
class MovingObject : public VaskModularUnit, public IHasMotion {
public:
    void ActivateMe(VaskTimeInformation* clock, ALTITUDE* newAltitude, FACTION newFaction, MotionHandler* borrowedHandler);
};

} // namespace Vask
