/*
 * Flies an object between random targets in a part of the battle area, with pauses in between. The
 * corners are fractions of the area's size, so the target is rescaled whenever that size changes.
 * UpdateBaseMotion only works out newPosition, speeding up on the way and braking near the target.
 */
#include "motion/AreaMotion.h"

#include "core/VaskMath.h"
#include "core/VaskTime.h"
#include "motion/MotionHandler.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"
#include "world/ALTITUDE.h"
#include "world/BattleArea.h"

namespace Vask {

static constexpr float slowest = 1.5f;

AreaMotion::AreaMotion(IHasMotion* movingObject, Vec2 bottomLeft, Vec2 topRight, FACING facing, float angle)
    : BasicFlightMotion(movingObject, facing, angle), currentSpeed(slowest * Scale()) {
    returnsGlobalPosition = true;
    ChangeArea(bottomLeft, topRight);
}

float AreaMotion::Scale() const { return movingObject->altitude ? float(movingObject->altitude->scaleFactor) : 1; }

void AreaMotion::ChangeArea(Vec2 relativeBottomLeft, Vec2 relativeTopRight) {
    if (relativeBottomLeft.x > relativeTopRight.x || relativeBottomLeft.y > relativeTopRight.y) {
        engine::LogInfo("An area whose corners are the wrong way round: ", Moved());
        // Corners in the wrong order shrink the area to a single point.
        relativeBottomLeft = relativeTopRight = Vec2(0);
    }
    bottomLeftBase = relativeBottomLeft;
    topRightBase = relativeTopRight;
    // Must come before the new target, which is computed from areaSize.
    FollowBattleArea();
    currentTarget = GetNewRandomTarget();
}

void AreaMotion::SetPauseTimings(float minDuration, float maxDuration) {
    minPauseDuration = minDuration;
    maxPauseDuration = maxDuration;
    // Also begins a pause at once.
    waitForNewTargetTimer = engine::Random::Play().Float(minDuration, maxDuration);
}

void AreaMotion::FollowBattleArea() {
    Ref battleArea = BattleArea::Instance();
    if (!battleArea) return;
    const Vec2 size = battleArea->battleAreaBounds.Size();
    // Keeps the target at the same relative place: x 4 in a width of 10 becomes 8 in a width of
    // 20. The first time there is no old size to divide by.
    if (areaSize.x > 0 && areaSize.y > 0) currentTarget *= size / areaSize;
    areaSize = size;
}

Vec2 AreaMotion::GetNewRandomTarget() const {
    constexpr int tries = 666;
    const Vec2 low = bottomLeftBase * areaSize, high = topRightBase * areaSize, position = Moved().Position();
    // At most a quarter of the diagonal, so a small area still has points far enough away. If all
    // tries fail, the last draw is used.
    const float farEnough = std::min(minDistance * Scale(), 0.25f * glm::distance(low, high));
    engine::Random& random = engine::Random::Play();
    Vec2 target{0};
    for (int i = 0; i < tries; ++i) {
        target = {random.Float(low.x, high.x), random.Float(low.y, high.y)};
        if (VaskMath::SqrDistance(target, position) >= farEnough * farEnough) break;
    }
    return target;
}

void AreaMotion::UpdateBaseMotion() {
    constexpr float braking = 30, speedingUp = 20, tolerance = 0.1f;
    const float scale = Scale(), step = DeltaTime();
    const Vec3 position = Moved().Position();
    // Lets the object stand still if a pause ends the method early.
    newPosition = position;
    FollowBattleArea();
    const bool isPausing = waitForNewTargetTimer > 0;
    if (isPausing) {
        waitForNewTargetTimer -= VaskTime::gameplayAndFX.deltaTime;
        currentSpeed = slowest * scale;
        if (!followPlayerX) return;
    }
    Ref wingmen = WingmanManager::Instance();
    if (followPlayerX && wingmen && wingmen->leader) currentTarget.x = wingmen->leader->object->Position().x;

    const float distance = VaskMath::SqrDistance(Vec2(position), currentTarget);
    // Compares the squared distance: at scale 1 and speed 10, braking begins within about 2.2
    // units.
    const bool isClose = 0.5f * scale > distance / currentSpeed;
    currentSpeed = VaskMath::Clamp(currentSpeed + step * (isClose ? -braking : speedingUp) * scale, slowest * scale, Speed());
    newPosition = Vec3(VaskMath::MoveTowards(Vec2(position), currentTarget, step * currentSpeed), position.z);
    // When following the player, a new height is drawn each time the pause runs out, whether or
    // not the old one was reached.
    if (followPlayerX ? isPausing : !PositionReached(position, Vec3(currentTarget, 0), tolerance)) return;
    waitForNewTargetTimer = engine::Random::Play().Float(minPauseDuration, maxPauseDuration);
    currentTarget = GetNewRandomTarget();
}

} // namespace Vask
