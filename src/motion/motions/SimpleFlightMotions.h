#pragma once

#include "core/types/ComponentTypes.h"
#include "motion/motions/BasicFlightMotion.h"

namespace Vask {

struct SpawnUnitData;

/// Flies a unit straight on, until it has crossed the battle area.
class StraightMotion : public BasicFlightMotion {
public:
    StraightMotion(IHasMotion* movingObject, Vec2 direction, FACING facing);

    bool BlockMotionEndCheck = false;           // the motion never ends

    void UpdateBaseMotion() override;

private:
    Vec3 movementDirection;
    bool enteredBattleArea = false;
};

/// Lets a unit drift down with the map, even when it is dead. Counts as ended from the start, so that any motion queued after
/// it takes over.
class DriftMotion : public BasicFlightMotion {
public:
    DriftMotion(IHasMotion* movingObject, FACING facing, float facingAngle);
    DriftMotion(IHasMotion* movingObject, const SpawnUnitData& spawnUnitData);

    void UpdateBaseMotion() override;

private:
    float GetParallaxModifier() const;
};

/// Flies a unit to an object, where it slows down and stays.
class MoveToSpotMotion : public BasicFlightMotion {
public:
    enum class RotationType : std::uint8_t { FIXED, ROTATING, TARGETING, PATH, IDENTITY };

    /// `rotationSpeed` is in degrees a second.
    MoveToSpotMotion(IHasMotion* movingObject, SceneObject* target, RotationType rotationType, float rotationSpeed, float angle);

    /// The angle is used only with FIXED.
    void ChangeRotationType(RotationType newRotationType, float newAngle);
    /// Turns the nose towards an object from now on.
    void ChangeRotationTarget(SceneObject* newRotationTarget);

    void UpdateBaseMotion() override;
    float GetRotation() override;

protected:
    RotationType rotationType;
    float rotationSpeed;

private:
    float RotateTowardsRotationTarget() const;

    Ref<SceneObject> rotationTarget;
    float currentMovementSpeed = 0;
};

/// Follows an object as if on a soft spring. When the object is gone, the unit coasts on.
class FollowTransform : public BasicFlightMotion {
public:
    FollowTransform(IHasMotion* follower, SceneObject* anchor);

    void UpdateBaseMotion() override;
    float GetRotation() override;
    void Reset() override { newPosition = Moved().Position(); }

private:
    Ref<SceneObject> anchor;
    Vec3 velocity;
};

} // namespace Vask
