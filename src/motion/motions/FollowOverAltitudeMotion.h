#pragma once

#include "motion/motions/SimpleFlightMotions.h"

namespace Vask {

class FormationTarget;
struct ALTITUDE;

/// Hunts a target that is at the same altitude as the unit. First the unit follows the target. Then it dives several times: it
/// flies at the target from the top edge of the screen. After the last dive, or when the target changes its altitude, it leaves.
class FollowOverAltitudeMotion : public MoveToSpotMotion {
public:
    /// `followDuration` is in seconds, `rotationSpeed` in degrees a second. `screenCrossedMax` is the number of dives.
    FollowOverAltitudeMotion(IHasMotion* movingObject, FormationTarget* target, float followDuration, int screenCrossedMax,
                             float rotationSpeed);

    // With `reset` the dives, or the seconds, are counted from 0 again.
    void SetScreenCrossedMax(int newMaximumAmount, bool reset);
    void SetFollowDuration(float newFollowDuration, bool reset);

    void UpdateBaseMotion() override;
    float GetRotation() override;
    void Reset() override;

private:
    enum class FollowState : std::uint8_t { LAYERCHANGE_ONGOING, FOLLOWING, NOSEDIVE, FLY_OUT };

    void UpdateTarget();
    bool IsAtAltitudeOfTarget() const { return movingObject->altitude == desiredAltitude; }
    void Follow(bool isOutside);
    void Dive(bool isOutside);
    void PrepareNextNoseDive();

    Ref<FormationTarget> formationTarget;
    Ref<SceneObject> previousTarget;
    ALTITUDE* desiredAltitude = nullptr;        // the target's altitude
    FollowState followState = FollowState::LAYERCHANGE_ONGOING;
    float followTimer = 0;
    float followDuration;
    int screenCrossedCounter = 0;
    int screenCrossedMax;
    bool enteredBattleArea = false;             // in this dive
};

} // namespace Vask
