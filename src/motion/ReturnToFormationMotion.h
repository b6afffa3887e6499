#pragma once

#include "motion/BasicFlightMotion.h"

namespace Vask {

class SubFormation;

/// Flies an aircraft back to its slot. Without its row it leaves upwards.
class ReturnToFormationMotion : public BasicFlightMotion {
public:
    ReturnToFormationMotion(IHasMotion* movingObject, SubFormation* subformation, int positionID);

    void UpdateBaseMotion() override;

private:
    Ref<SubFormation> targetSubformation;
    int positionID;
};

} // namespace Vask
