#pragma once

#include "motion/motions/BasicFlightMotion.h"

namespace Vask {

class Aircraft;
class SubFormation;

/// Flies an aircraft back to its place in its formation's row. If the row no longer exists, the aircraft flies straight up.
class ReturnToFormationMotion : public BasicFlightMotion {
public:
    ReturnToFormationMotion(IHasMotion* movingObject, SubFormation* subformation, int positionID);

    /// Lets an aircraft that was torn out of its row fly back at once. Does nothing if it is dead or has no row.
    static void SendBack(Aircraft* aircraft);

    void UpdateBaseMotion() override;

private:
    Ref<SubFormation> targetSubformation;
    int positionID;
};

} // namespace Vask
