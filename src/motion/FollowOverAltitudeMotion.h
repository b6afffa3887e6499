#pragma once

#include "motion/SimpleFlightMotions.h"

namespace Vask {

class FormationTarget;

/// Hunts a target as long as both fly at one altitude: homes in on it, and then dives at it from the top edge, again and
/// again. At the end, or when the altitudes differ, it flies out.
class FollowOverAltitudeMotion : public MoveToSpotMotion {
public:
    /// `rotationSpeed` is in degrees a second.
    FollowOverAltitudeMotion(IHasMotion* movingObject, FormationTarget* formationTarget, float followDuration, int screenCrossedMax,
                             float rotationSpeed);

    // With `reset` the count begins anew.
    void SetScreenCrossedMax(int newMaximumAmount, bool reset);
    void SetFollowDuration(float newFollowDuration, bool reset);
    void ResetMotion(SceneObject* newTarget);

    void UpdateBaseMotion() override;
    float GetRotation() override;
    void Reset() override;

private:
    enum class FollowState : std::uint8_t { LAYERCHANGE_ONGOING, FOLLOWING, NOSEDIVE, FLY_OUT };

    void UpdateTarget();
    void FlyOn();
    void Follow(bool isOutside);
    void Dive(bool isOutside);
    void PrepareNextNoseDive();
    bool IsAtDesiredAltitude() const { return movingObject->altitude == desiredAltitude; }

    FollowState followState = FollowState::LAYERCHANGE_ONGOING;
    Ref<FormationTarget> formationTarget;
    Ref<SceneObject> previousTarget;
    ALTITUDE* desiredAltitude = nullptr;
    float followTimer = 0;
    float followDuration;
    int screenCrossedCounter = 0;
    int screenCrossedMax;
    bool enteredBattleArea = false;             // in this dive
};

} // namespace Vask
