/*
 * Works out where a puppet motion is at a given time. Each function reads the curve at the elapsed
 * share of the duration and scales the result by a maximum, as a step or as angles. The functions
 * are static and keep no state, so callers pass in everything.
 */
#include "database/PuppetMotion.h"

#include "database/DatabaseItem.h"
#include "engine/object/Fields.h"

namespace Vask {

FIELDS(PuppetMotion, void, motionName, motionID, motionCurve, motionType, motionDuration, motionMaxValue)

namespace {

// After the end the time stays at 1: 3 seconds of a motion of 2 seconds give 1.5, which is
// clamped, so the motion holds its last value.
float ValueAt(const engine::Curve& curve, float time, float duration) {
    return curve.Evaluate(engine::Clamp01(time / duration));
}

} // namespace

PuppetMotion::PuppetMotion() : motionID(DatabaseItem::GenerateDBItemID()) {}

Vec3 PuppetMotion::GetPuppetMovementPosition(const engine::Curve& curve, PuppetMotionType type, float time, float duration,
                                             Vec2 value, Vec3 initialPosition, Vec3 currentPosition) {
    const float strength = ValueAt(curve, time, duration);
    // Where the curve is negative, MOVEMENT still goes up. Only MOVEMENT_VERTICAL goes below the start position.
    Vec3 offset{value.x * strength, value.y * std::abs(strength), 0};
    // With a strength of -0.5 and a value.y of 2, MOVEMENT gives a y of 1, MOVEMENT_VERTICAL a y
    // of -1 and MOVEMENT_HORIZONTAL 0.
    if (type == PuppetMotionType::MOVEMENT_HORIZONTAL) offset.y = 0;
    if (type == PuppetMotionType::MOVEMENT_VERTICAL) offset = {0, value.y * strength, 0};
    // Takes off the way already covered: with an offset of 4 and 1 already moved, the step is 3.
    // Errors of earlier steps therefore do not add up.
    return offset - (currentPosition - initialPosition);
}

Vec3 PuppetMotion::GetPuppetTiltRotation(const engine::Curve& curve, float time, float duration, float maxTilt) {
    return {0, ValueAt(curve, time, duration) * maxTilt, 0};
}

Vec3 PuppetMotion::GetPuppetRotation(const engine::Curve& curve, float time, float duration, float maxRotation) {
    return {0, 0, ValueAt(curve, time, duration) * maxRotation};
}

} // namespace Vask
