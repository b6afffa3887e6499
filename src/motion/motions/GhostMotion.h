#pragma once

#include "motion/motions/BaseMotionBehaviour.h"

namespace Vask {

class Aircraft;
class FormationTarget;

/// Flies an aircraft that has turned against the players whose army it was in (see ArmyMemberController): straight on, then
/// after a player at the same altitude, and away.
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
