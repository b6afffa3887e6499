#pragma once

#include "audio/SoundInstance.h"
#include "engine/base/Bounds.h"
#include "motion/motions/BasicFlightMotion.h"

namespace Vask {

/// Wanders about in a part of the battle area, from one random place to the next, with a rest at each.
class AreaMotion : public BasicFlightMotion {
public:
    /// Corners are fractions of the battle area's size, from its middle. The engine sound, if any, revs when the unit sets off.
    AreaMotion(IHasMotion* movingObject, Vec2 bottomLeft, Vec2 topRight, FACING facing, float angle, SoundInstanceRef engineSound = {});

    void ChangeArea(Vec2 bottomLeft, Vec2 topRight);
    /// With `follow` the unit keeps flying towards the x of the players' leader, even during a rest.
    void SetLeaderFollow(bool follow) { followPlayerX = follow; }
    /// Sets the least distance between places, in units at the highest altitude. A small area makes it shorter.
    void SetMinDistance(float newMinDistance) { minDistance = newMinDistance; }
    /// Makes the unit rest for so many seconds from now on, before it flies to the next place.
    void SetWaitingTime(float duration) { waitForNewTargetTimer = duration; }
    /// Sets the shortest and the longest rest in seconds, and begins such a rest now.
    void SetPauseTimings(float minDuration, float maxDuration);

    void UpdateBaseMotion() override;

private:
    void UpdateArea();
    void WaitForNewTarget();
    void FlyToTarget(float step);
    void Rest();
    Vec2 GetNewRandomTarget() const;

    // Corners of the area: fractions of the battle area's size, from its middle.
    Vec2 bottomLeftBase;
    Vec2 topRightBase;
    Vec2 areaSize;                          // size of the battle area for which the corners below were worked out
    Vec2 bottomLeftCurrent;
    Vec2 topRightCurrent;

    Vec2 currentTarget;
    float currentSpeed;
    float minDistance = 0;
    bool followPlayerX = false;
    float waitForNewTargetTimer = 0.001f;
    float minPauseDuration = 0;
    float maxPauseDuration = 0.75f;
    SoundInstanceRef engineSound;
};

} // namespace Vask
