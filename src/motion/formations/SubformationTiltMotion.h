#pragma once

#include "motion/motions/BaseMotionBehaviour.h"

#include <array>

namespace Vask {

class SubFormation;

/// Banks a row of seven in its turns: aircraft on the inner side get larger and move ahead a little, the others get smaller and
/// fall back. Nothing in the game uses this class.
class SubformationTiltMotion : public IRelativeMotionBehaviour {
public:
    /// `tiltSpeed` is in degrees a second.
    SubformationTiltMotion(SubFormation* subFormation, float tiltSpeed);

    void UpdateRelativeMotion() override;
    Vec3 GetDeltaRotation() override { return {0, -currentXMovementTilt, 0}; }
    void Reset() override;

private:
    Ref<SubFormation> subFormation;
    float tiltSpeed;
    float currentXMovementTilt = 0;             // degrees
    float last;                                 // heading of the last frame
    std::array<float, 7> scaling;               // size factor that each slot's aircraft has now
};

} // namespace Vask
