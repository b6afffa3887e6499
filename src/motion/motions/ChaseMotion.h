#pragma once

#include "engine/base/Curve.h"
#include "motion/motions/BasicFlightMotion.h"

namespace Vask {

class Aircraft;

/// Flies the rival in an air race, ahead of the players or behind them. When a player is hit, the rival gets farther ahead, or
/// closer behind, for a moment. All positions are relative to the battle area.
class ChaseMotion : public BasicFlightMotion {
public:
    /// `returnDuration` is how many seconds each flight between two places takes.
    ChaseMotion(Aircraft* chaser, float returnDuration);

    /// If true, the rival glides to its next place, no faster than its own speed, and the flight has no fixed duration. Becomes
    /// false when the rival arrives.
    bool doItSmoothly = false;

    /// Sends the rival to its resting place, as at the start of a race, and stops its guns.
    void ResetStats();
    void SpeedUp();
    /// Lets the rival fly off for good, because the race is over.
    void ChaseFailed();
    bool IsResting() const { return state == ChaseState::RESTING; }

    void UpdateBaseMotion() override;
    void Reset() override;

private:
    enum class ChaseState : std::uint8_t { INTRO, SPEEDING_UP, RETURNING, RESTING, FAILED };

    Vec3 PlaceOnWay(Vec3 target) const;
    bool HasArrived(float targetHeight) const;
    void Arrive(ChaseState newState);
    void GoToRest();
    void GainGround();
    /// Returns whether the rival hunts the players now. Otherwise they hunt the rival.
    static bool IsHunting();
    void AlignWithLeader();
    float LeaderX() const;

    ChaseState state = ChaseState::INTRO;
    bool failed = false;
    Vec3 startPosition;                 // where the current flight between two places began
    Vec3 currentSpeed;
    float sidewaysSpeed = 0;
    float returnDuration;
    float returnTimer = 0;
    float pauseTimer = 0;
    engine::Curve smoothLerp = engine::Curve::EaseInOut();
};

} // namespace Vask
