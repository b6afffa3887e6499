/*
 * Sets up the point, marks it as activated and inside the battle area at once, and gives it the
 * caller's clock, altitude, faction and motion handler.
 */
#include "bosses/common/MovingObject.h"

#include "engine/object/Fields.h"
#include "motion/MotionHandler.h"

namespace Vask {

FIELDS(MovingObject, VaskModularUnit)

void MovingObject::ActivateMe(VaskTimeInformation* clock, ALTITUDE* newAltitude, FACTION newFaction, MotionHandler* borrowedHandler) {
    Initialize();
    SetGotActivated(true);
    enteredBattleArea = true;
    timeRef = clock;
    altitude = newAltitude;
    faction = newFaction;
    motionHandler = borrowedHandler;
}

} // namespace Vask
