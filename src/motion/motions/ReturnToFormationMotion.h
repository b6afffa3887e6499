#pragma once

#include "motion/motions/BasicFlightMotion.h"

namespace Vask {

class Aircraft;
class SubFormation;

/// Flies an aircraft back to its slot. Without its row it leaves upwards.
class ReturnToFormationMotion : public BasicFlightMotion {
public:
    ReturnToFormationMotion(IHasMotion* movingObject, SubFormation* subformation, int positionID);

    /// An aircraft that was torn out of its row flies back at once, if it still has one.
    static void SendBack(Aircraft* aircraft);

    void UpdateBaseMotion() override;

private:
    Ref<SubFormation> targetSubformation;
    int positionID;
};

} // namespace Vask
