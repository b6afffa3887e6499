#pragma once

#include "core/types/ComponentTypes.h"
#include "motion/motions/BasicFlightMotion.h"

namespace Vask {

struct SpawnUnitData;

/// Straight on, until it has crossed the battle area.
class StraightMotion : public BasicFlightMotion {
public:
    StraightMotion(IHasMotion* movingObject, Vec2 direction, FACING facing);

    bool BlockMotionEndCheck = false;           // it never ends

    void UpdateBaseMotion() override;

private:
    Vec3 movementDirection;
    bool enteredBattleArea = false;
};

/// Down with the map, also when the unit is dead. It counts as ended from the start, so that whatever is queued after it
/// takes over.
class DriftMotion : public BasicFlightMotion {
public:
    DriftMotion(IHasMotion* movingObject, FACING facing, float facingAngle);
    DriftMotion(IHasMotion* movingObject, const SpawnUnitData& spawnUnitData);

    void UpdateBaseMotion() override;

private:
    float GetParallaxModifier() const;
};

/// To an object, slowing down before it, and there it stays.
class MoveToSpotMotion : public BasicFlightMotion {
public:
    enum class RotationType : std::uint8_t { FIXED, ROTATING, TARGETING, PATH, IDENTITY };

    /// `rotationSpeed` is in degrees a second.
    MoveToSpotMotion(IHasMotion* movingObject, SceneObject* target, RotationType rotationType, float rotationSpeed, float angle);

    /// The angle counts for FIXED.
    void ChangeRotationType(RotationType newRotationType, float newAngle);
    /// The nose turns towards it.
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

/// After an object, as if on a soft spring. Without it the unit coasts on.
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
