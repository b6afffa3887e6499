#pragma once

#include "core/types/EngineTypes.h"
#include "core/types/MotionTypes.h"
#include "engine/base/Curve.h"

#include <string>

namespace Vask {

/// A named movement, such as a roll, that pilots perform in Event_PuppetAction. Its curve's time runs from 0 to 1.
struct PuppetMotion {
    std::string motionName;
    std::string motionID;
    engine::Curve motionCurve = engine::Curve::Linear(0, 0, 1, 0);
    PuppetMotionType motionType = PuppetMotionType::MOVEMENT;
    float motionDuration = 1;               // not used: the `actionDuration` of EventData_PuppetAction counts
    Vec2 motionMaxValue{1, 1};

    PuppetMotion();

    /// Returns the step from the current position to where the motion is at `time`.
    static Vec3 GetPuppetMovementPosition(const engine::Curve& curve, PuppetMotionType type, float time, float duration,
                                          Vec2 value, Vec3 initialPosition, Vec3 currentPosition);
    /// Return the rotation at `time`, as angles in degrees.
    static Vec3 GetPuppetTiltRotation(const engine::Curve& curve, float time, float duration, float maxTilt);
    static Vec3 GetPuppetRotation(const engine::Curve& curve, float time, float duration, float maxRotation);
};

} // namespace Vask
