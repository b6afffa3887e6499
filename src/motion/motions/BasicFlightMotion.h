#pragma once

#include "core/types/MotionTypes.h"
#include "motion/motions/BaseMotionBehaviour.h"
#include "units/Capabilities.h"

namespace Vask {

/// The base of most motions. It turns the unit's nose as `facing` says; derived classes work out `newPosition`.
class BasicFlightMotion : public BaseMotionBehaviour {
public:
    BasicFlightMotion(IHasMotion* movingObject, FACING facing, float angle);

    FACING facing;
    float angle;                                        // degrees, for FACING::ANGLE: 0 is right, 90 up
    Ref<engine::SceneObject> motionTarget;              // the nose points at it with FACING::PLAYER; some motions also fly there

    /// By default the unit stays where it is.
    void UpdateBaseMotion() override;
    Vec3 GetPosition() override;
    float GetRotation() override;

    /// Returns whether both x and y are within the tolerance.
    static bool PositionReached(Vec3 testPosition, Vec3 targetPosition, float positionTolerance);

protected:
    // These return the heading towards a point. The first needs a point in the same space as `newPosition`, the second one in the
    // world.
    float RotationTowardsTarget(Vec3 targetPoint) const;
    float RotationTowardsWorldPoint(Vec3 worldPoint) const;
    engine::SceneObject& Moved() const { return *movingObject->transform(); }
    float DeltaTime() const;
    float Speed() const;
    /// Returns the size factor of things at the unit's altitude.
    float AltitudeScale() const;

    Ref<IHasMotion> movingObject;
    Ref<engine::SceneObject> referenceToParent;         // the unit's parent when the motion was made
    Vec3 previousLocalPosition;                         // before this frame's step
    Vec3 previousGlobalPosition;
    Vec3 newPosition;
    float newRotation = 0;
};

} // namespace Vask
