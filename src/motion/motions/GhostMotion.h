#pragma once

#include "motion/motions/BaseMotionBehaviour.h"

namespace Vask {

class Aircraft;
class FormationTarget;

/// Flies a ghost: an enemy that had come over to the players, and turns against them again. It flies straight on, then follows a
/// player at the same altitude, and leaves.
class GhostMotion : public BaseMotionBehaviour {
public:
    /// Durations are in seconds, `rotationSpeed` in degrees a second.
    GhostMotion(Aircraft* ghostAircraft, FormationTarget* formationTarget, float straightDuration, float followDuration,
                float rotationSpeed);

    void UpdateBaseMotion() override;
    Vec3 GetPosition() override { return newPosition; }
    float GetRotation() override;
    void Reset() override;

private:
    enum class MovementState : std::uint8_t { STRAIGHT, FOLLOWING, FLY_OUT };

    bool IsAtAltitudeOfTarget() const;

    Ref<Aircraft> ghostAircraft;
    Ref<FormationTarget> formationTarget;
    MovementState movementState = MovementState::STRAIGHT;
    float straightDuration;
    float followDuration;
    float rotationSpeed;
    float movementTimer = 0;
    Vec3 newPosition;
};

} // namespace Vask
