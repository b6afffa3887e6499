#pragma once

#include "core/ComponentTypes.h"
#include "motion/BasicFlightMotion.h"

#include <deque>
#include <vector>

namespace Vask {

class Aircraft;
class FormationTarget;

/// From target to target on time. It stays at the last one; without any it has ended.
class BattleSimulationMotion : public BasicFlightMotion {
public:
    /// x and y in parts of the battle area, z the second at which a target's turn comes. Relative ones count from where the
    /// unit is now, others from the middle.
    BattleSimulationMotion(IHasMotion* movingObject, const std::vector<Vec3>& targetPositionAndTime, bool isRelative);

    void UpdateBaseMotion() override;

private:
    std::deque<Vec3> targets;                   // the first one is flown to
    bool isRelative;
    Vec2 relativeStart;
    float timer = 0;
    Vec2 currentSpeed{0};
};

/// Round an object on a growing or shrinking circle.
class SpiralMotion : public BasicFlightMotion {
public:
    struct Spiral {
        float radiusStart = 0;
        float radiusEnd = 0;
        float radiusChangeDuration = 1;         // seconds
        bool isOscillating = false;             // back and forth between the two
        bool endAfterRadiusReached = false;
        float angleVelocity = 0;                // degrees a second
        bool clockwise = false;
    };
    SpiralMotion(IHasMotion* movingObject, FACING facing, SceneObject* center, const Spiral& spiral);

    void UpdateBaseMotion() override;
    float GetRotation() override;
    void Reset() override;

private:
    Ref<SceneObject> center;
    Spiral spiral;
    bool radiusLerpingToEnd = true;
    float radiusCurrent = 0;
    float radiusFrom = 0;
    float radiusTo = 0;
    float radiusChangeTimer = 0;
    float currentAngle = 0;                     // degrees
    Ref<FormationTarget> playerTarget;
};

/// Sucks a unit into a whirl. Whoever made it ends it.
class SpinningMotion : public BasicFlightMotion {
public:
    SpinningMotion(IHasMotion* movingObject, SceneObject* rotationAnchor, float effectRadius);

    /// An aircraft goes back to its formation.
    void CleanUp();

    void UpdateBaseMotion() override;
    float GetRotation() override;

private:
    Ref<SceneObject> rotationAnchor;
    float effectRadius;
    Vec2 suckInVector{0};
};

/// A ghost comes out straight, hunts its target for a while, and leaves. It can touch nobody while it comes out.
class GhostMotion : public BaseMotionBehaviour {
public:
    /// Seconds, and degrees a second.
    GhostMotion(Aircraft* ghostAircraft, FormationTarget* formationTarget, float straightDuration, float followDuration,
                float rotationSpeed);

    void UpdateBaseMotion() override;
    Vec3 GetPosition() override { return newPosition; }
    float GetRotation() override;
    void Reset() override;

private:
    enum class MovementState : std::uint8_t { STRAIGHT, FOLLOWING, FLY_OUT };

    bool SharesAltitude() const;

    Ref<Aircraft> ghostAircraft;
    Ref<FormationTarget> formationTarget;
    float straightDuration;
    float followDuration;
    float rotationSpeed;
    MovementState movementState = MovementState::STRAIGHT;
    float movementTimer = 0;
    Vec3 newPosition;
};

} // namespace Vask
