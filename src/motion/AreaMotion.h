#pragma once

#include "motion/BasicFlightMotion.h"

namespace Vask {

/// From one place of an area to another, by chance, with a pause at each. It never ends.
class AreaMotion : public BasicFlightMotion {
public:
    /// Corners in parts of the battle area: 0.5 is its edge.
    AreaMotion(IHasMotion* movingObject, Vec2 bottomLeft, Vec2 topRight, FACING facing, float angle);

    void ChangeArea(Vec2 relativeBottomLeft, Vec2 relativeTopRight);
    void SetLeaderFollow(bool follow) { followPlayerX = follow; }
    void SetWaitingTime(float seconds) { waitForNewTargetTimer = seconds; }
    void SetMinDistance(float newMinDistance) { minDistance = newMinDistance; }
    void SetPauseTimings(float minDuration, float maxDuration);

    void UpdateBaseMotion() override;

private:
    void FollowBattleArea();
    Vec2 GetNewRandomTarget() const;
    float Scale() const;

    Vec2 bottomLeftBase, topRightBase;
    Vec2 areaSize{0};                           // of the battle area, when the target was chosen
    Vec2 currentTarget{0};
    float currentSpeed;
    float minDistance = 0;                      // between two places, at the highest altitude
    float minPauseDuration = 0;                 // seconds
    float maxPauseDuration = 0.75f;
    float waitForNewTargetTimer = 0.001f;
    bool followPlayerX = false;
};

} // namespace Vask
