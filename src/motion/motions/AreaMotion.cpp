/*
 * Flies a unit between random places in a rectangle that is stored as fractions of the battle area
 * and worked out in world units. In a frame, UpdateBaseMotion first adapts to a new battle area
 * size, then counts down the rest, then flies on, and on arrival begins the next rest and picks
 * the next place. The rest timer drives this cycle: above 0 the unit waits, unless it follows the
 * leader.
 */
#include "motion/motions/AreaMotion.h"

#include "audio/SoundFxHandler.h"
#include "core/VaskMath.h"
#include "core/time/VaskTime.h"
#include "engine/base/Random.h"
#include "flow/game/GameController.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/BattleArea.h"

namespace Vask {

static constexpr float minSpeed = 1.5f;         // units a second at the highest altitude

// Without a battle area the size is 0, which shrinks the rectangle to the world's origin.
static Vec2 BattleAreaSize() {
    Ref battleArea = BattleArea::Instance();
    return battleArea ? Vec2(battleArea->battleAreaBounds.Size()) : Vec2(0);
}

AreaMotion::AreaMotion(IHasMotion* movingObject, Vec2 bottomLeft, Vec2 topRight, FACING facing, float angle, SoundInstanceRef engineSound)
    : BasicFlightMotion(movingObject, facing, angle), currentSpeed(minSpeed * AltitudeScale()), engineSound(engineSound) {
    returnsGlobalPosition = true;
    ChangeArea(bottomLeft, topRight);
}

// Corners in the wrong order shrink the area to its middle. UpdateArea has to come before the new
// target, which is drawn from the current corners.
void AreaMotion::ChangeArea(Vec2 bottomLeft, Vec2 topRight) {
    if (bottomLeft.x > topRight.x || bottomLeft.y > topRight.y) {
        engine::LogInfo("Invalid Area Coordinates for the AreaMotion: ", *movingObject->transform());
        bottomLeft = topRight = Vec2(0);
    }
    bottomLeftBase = bottomLeft;
    topRightBase = topRight;
    UpdateArea();
    currentTarget = GetNewRandomTarget();
}

void AreaMotion::UpdateArea() {
    areaSize = BattleAreaSize();
    bottomLeftCurrent = bottomLeftBase * areaSize;
    topRightCurrent = topRightBase * areaSize;
}

void AreaMotion::SetPauseTimings(float minDuration, float maxDuration) {
    minPauseDuration = minDuration;
    maxPauseDuration = maxDuration;
    Rest();
}

void AreaMotion::Rest() { waitForNewTargetTimer = engine::Random::Play().Float(minPauseDuration, maxPauseDuration); }

// Draws places until one is far enough away, and takes the last draw if none was. The distance is
// at most a quarter of the area's diagonal, 1.25 for an area of 3 by 4, so a suitable place exists
// wherever the unit is: the farthest corner is at least half the diagonal away.
Vec2 AreaMotion::GetNewRandomTarget() const {
    constexpr int mostTries = 666;
    engine::Random& random = engine::Random::Play();
    const float distance = std::min(minDistance * AltitudeScale(), 0.25f * glm::distance(bottomLeftCurrent, topRightCurrent));
    Vec2 target;
    for (int i = 0; i < mostTries; ++i) {
        target = {random.Float(bottomLeftCurrent.x, topRightCurrent.x), random.Float(bottomLeftCurrent.y, topRightCurrent.y)};
        if (glm::distance(target, Vec2(Moved().Position())) >= distance) break;
    }
    return target;
}

void AreaMotion::UpdateBaseMotion() {
    const float step = DeltaTime();
    newPosition = Moved().Position();
    Ref game = GameController::Instance();
    const Vec2 size = BattleAreaSize();
    if (size != areaSize && game && game->currentGameState() == GameState::GAMEPLAY) {
        // Keeps the target at the same fraction of the area: x = 4 becomes 5 when the width grows
        // from 16 to 20. An old size of 0 would divide by zero.
        if (areaSize.x > 0 && areaSize.y > 0) currentTarget *= size / areaSize;
        UpdateArea();
    }
    if (waitForNewTargetTimer > 0) {
        WaitForNewTarget();
        if (!followPlayerX) return;
    }
    Ref wingmen = WingmanManager::Instance();
    if (followPlayerX && wingmen && wingmen->leader) currentTarget.x = wingmen->leader->object->Position().x;
    FlyToTarget(step);
    // A follower's target moves with the leader, so the end of the rest counts as its arrival, and
    // the new place gives it another y.
    const bool hasArrived = followPlayerX ? waitForNewTargetTimer <= 0 : PositionReached(newPosition, Vec3(currentTarget, 0), 0.1f);
    if (!hasArrived) return;
    Rest();
    currentTarget = GetNewRandomTarget();
}

// Holds the speed at its minimum, so that the unit speeds up afresh when it sets off. The rest
// runs on the gameplay clock, the flight on the unit's own.
void AreaMotion::WaitForNewTarget() {
    constexpr float revving = 2;            // seconds for which the engine sounds higher when the aircraft sets off
    waitForNewTargetTimer -= VaskTime::gameplayAndFX.deltaTime;
    currentSpeed = minSpeed * AltitudeScale();
    Ref sounds = SoundFxHandler::Instance();
    if (waitForNewTargetTimer <= 0 && engineSound && sounds) sounds->BellCurvePitch(revving, engineSound->currentSoundVariation);
}

// Flies towards the target, slower over the last stretch.
void AreaMotion::FlyToTarget(float step) {
    constexpr float speedingUp = 20, slowingDown = -30, slowDownDistance = 0.5f;
    const float scale = AltitudeScale();
    const float distance = VaskMath::SqrDistance(Vec2(newPosition), currentTarget);
    // The distance is squared, so braking begins farther out at a higher speed: at scale 1 and
    // speed 8 it begins below a squared distance of 4, which is 2 units from the target.
    const bool isClose = slowDownDistance * scale > distance / currentSpeed;
    // The lower limit keeps a braking unit moving until it arrives, and keeps the division above
    // away from zero.
    currentSpeed = VaskMath::Clamp(currentSpeed + step * scale * (isClose ? slowingDown : speedingUp), minSpeed * scale * scale, Speed());
    newPosition = Vec3(engine::MoveTowards(Vec2(newPosition), currentTarget, step * currentSpeed), newPosition.z);
}

} // namespace Vask
