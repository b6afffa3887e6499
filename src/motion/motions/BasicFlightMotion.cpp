/*
 * Supplies the frame cycle that derived motions build on: UpdateBaseMotion sets newPosition,
 * GetPosition hands it out, and GetRotation derives the heading from it. GetPosition also records
 * where the unit was, so it has to run before GetRotation, which measures the way from there.
 * Positions are in the world or relative to the parent, as returnsGlobalPosition says.
 */
#include "motion/motions/BasicFlightMotion.h"

#include "core/time/VaskTime.h"
#include "motion/MotionHandler.h"
#include "world/camera/ALTITUDE.h"

#include <cmath>

namespace Vask {

BasicFlightMotion::BasicFlightMotion(IHasMotion* movingObject, FACING facing, float angle)
    : facing(facing), angle(angle), movingObject(movingObject), referenceToParent(movingObject->transform()->Parent()) {}

void BasicFlightMotion::UpdateBaseMotion() {
    newPosition = returnsGlobalPosition ? Moved().Position() : Moved().LocalPosition();
    // A target that is already set is kept; the root unit is asked only while there is none.
    if (facing != FACING::PLAYER || motionTarget || !movingObject->rootUnit) return;
    if (const auto target = movingObject->rootUnit->GeneralTarget()) motionTarget = target->transform();
}

Vec3 BasicFlightMotion::GetPosition() {
    previousLocalPosition = Moved().LocalPosition();
    previousGlobalPosition = Moved().Position();
    return newPosition;
}

float BasicFlightMotion::GetRotation() {
    switch (facing) {
        // Angles count from the right but headings from nose up, so 90 becomes 0 and 0 becomes
        // -90.
        case FACING::ANGLE: newRotation = angle - 90; break;
        case FACING::PATH: newRotation = RotationTowardsTarget(newPosition); break;
        case FACING::PLAYER:
            // Without a target the last heading stays.
            if (motionTarget) newRotation = RotationTowardsWorldPoint(motionTarget->Position());
            break;
        case FACING::NONE: newRotation = Moved().LocalAngles().z; break;
    }
    return newRotation;
}

// A way straight up gives atan2 = 90 degrees and so heading 0; a way to the right gives -90.
float BasicFlightMotion::RotationTowardsTarget(Vec3 targetPoint) const {
    const Vec3 way = targetPoint - (returnsGlobalPosition ? previousGlobalPosition : previousLocalPosition);
    return std::atan2(way.y, way.x) * engine::DegreesPerRadian - 90;
}

float BasicFlightMotion::RotationTowardsWorldPoint(Vec3 worldPoint) const {
    return RotationTowardsTarget(referenceToParent ? worldPoint - referenceToParent->Position() : worldPoint);
}

float BasicFlightMotion::DeltaTime() const { return movingObject->timeRef->deltaTime; }

float BasicFlightMotion::Speed() const { return movingObject->motionHandler->GetSpeed(); }

float BasicFlightMotion::AltitudeScale() const {
    return movingObject->altitude ? float(movingObject->altitude->scaleFactor) : 1;
}

// Tests a square and ignores z: with a tolerance of 0.1, an offset of (0.1, 0.1) still counts.
bool BasicFlightMotion::PositionReached(Vec3 testPosition, Vec3 targetPosition, float positionTolerance) {
    const Vec3 way = testPosition - targetPosition;
    return std::abs(way.x) <= positionTolerance && std::abs(way.y) <= positionTolerance;
}

} // namespace Vask
