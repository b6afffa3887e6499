#pragma once

#include "core/types/MotionTypes.h"
#include "motion/motions/BaseMotionBehaviour.h"
#include "units/Capabilities.h"

namespace Vask {

/// The base of all flight: it knows its unit, and which way to head. A motion works out its new position.
class BasicFlightMotion : public BaseMotionBehaviour {
public:
    BasicFlightMotion(IHasMotion* movingObject, FACING facing, float angle);

    FACING facing;
    float angle;                                        // of ANGLE: 0 is right, 90 up
    Ref<engine::SceneObject> motionTarget;              // of PLAYER

    /// By default the unit stays where it is.
    void UpdateBaseMotion() override;
    Vec3 GetPosition() override;
    float GetRotation() override;

    /// Within the tolerance to every side.
    static bool PositionReached(Vec3 testPosition, Vec3 targetPosition, float positionTolerance);

protected:
    float RotationTowardsTarget(Vec3 targetPoint) const;
    /// The same for a point in the world, whatever the unit hangs on.
    float RotationTowardsWorldPoint(Vec3 worldPoint) const;
    engine::SceneObject& Moved() const { return *movingObject->transform(); }
    float DeltaTime() const;
    float Speed() const;
    /// How big things are where the unit flies.
    float AltitudeScale() const;

    Ref<IHasMotion> movingObject;
    Ref<engine::SceneObject> referenceToParent;         // at the start
    Vec3 previousLocalPosition;                         // where it came from in this frame
    Vec3 previousGlobalPosition;
    Vec3 newPosition;
    float newRotation = 0;
};

} // namespace Vask
