/*
 * Flies a unit along a path of points joined by sampled curves, with pauses, loops, jumps and a
 * speed table. currentPointIndex and pathIndex hold the last point and curve sample reached, and
 * currentLoopCount how often the loop of each point was flown. Advance() does one time step: speed
 * factor, pause, jump, then the distance that is left. When the path ends, the unit flies straight
 * on. After a skipped cutscene, BeginAnew() rewinds this state and can fly a first stretch in one
 * step.
 */
#include "motion/motions/FollowSplineMotion.h"

#include "core/VaskMath.h"
#include "core/constants/Motions.h"
#include "database/levels/SpawnUnitData.h"
#include "flow/game/GameController.h"
#include "motion/MotionHandler.h"
#include "story/cutscenes/SkipHandler.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"

#include <cmath>

namespace Vask {

static constexpr float slowestOnPath = GameConstants::Motions::MIN_SPEED;

FollowSplineMotion::FollowSplineMotion(IHasMotion* movingObject, FACING facing, float facingAngle, FlightData data,
                                       const Options& options)
    : BasicFlightMotion(movingObject, facing, facingAngle), flightData(std::move(data)), options(options),
      positionOffset(options.offset) {
    if (flightData && !flightData->empty()) {
        // One counter for each point. Without a path the list stays empty, and other methods test
        // for that before they call CurrentPoint(), which does not check its index.
        currentLoopCount.resize(flightData->size());
        return;
    }
    engine::LogInfo("Invalid FlightData: ", *movingObject->transform());
    reachedEnd = true;
}

FollowSplineMotion::FollowSplineMotion(IHasMotion* movingObject, const SpawnUnitData& spawnUnitData, FlightData data,
                                       const Options& options)
    : FollowSplineMotion(movingObject, spawnUnitData.facing, float(spawnUnitData.facingAngle), std::move(data), options) {
    speedOverTime = spawnUnitData.speedOverTime;
}

std::shared_ptr<FollowSplineMotion> FollowSplineMotion::CopyCurrent(IHasMotion* newMovingObject, Vec2 newOffset) const {
    Options same = options;
    // The offsets add up: a unit at (1, 0) from the path and a newOffset of (2, 0) put the copy at
    // (3, 0).
    same.offset = newOffset + positionOffset;
    auto copy = std::make_shared<FollowSplineMotion>(newMovingObject, facing, angle, flightData, same);
    copy->currentPointIndex = currentPointIndex;
    copy->pathIndex = pathIndex;
    copy->currentLoopCount = currentLoopCount;
    copy->stayAtPointTimer = stayAtPointTimer;
    copy->reachedEnd = reachedEnd;
    copy->finalDirection = finalDirection;
    copy->speedOverTime = speedOverTime;
    copy->speedOverTimePointer = speedOverTimePointer;
    copy->speedOverTimeTimer = speedOverTimeTimer;
    copy->speedOverTimeFactorCurrent = speedOverTimeFactorCurrent;
    return copy;
}

void FollowSplineMotion::ResetButWithoutSpawnPosition() {
    // Starts at the second point, or at index 0 if the path has a single point.
    currentPointIndex = std::min<std::size_t>(1, currentLoopCount.size() - 1);
    pathIndex = 0;
}

void FollowSplineMotion::SetSpeedOverTime(SpeedTable table, float currentFactor) {
    speedOverTime = std::move(table);
    speedOverTimePointer = 0;
    speedOverTimeTimer = 0;
    speedOverTimeFactorCurrent = currentFactor;
    speedOverTimeStop = false;
}

// Calls are counted, so two with true need two with false to cancel them. The count does not fall
// below 0.
void FollowSplineMotion::IgnoreStops(bool ignore) { stopsIgnored = std::max(stopsIgnored + (ignore ? 1 : -1), 0); }

const FlightPoint& FollowSplineMotion::CurrentPoint() const { return (*flightData)[currentPointIndex]; }

bool FollowSplineMotion::IsFlyingLoop() const {
    const FlightPoint& point = CurrentPoint();
    // With a totalLoopCount of 2, the loop is flown at counts 0 and 1; at 2 the unit takes the
    // normal path. A negative index means that there is no loop.
    return point.nextLoopPointIndex >= 0 && currentLoopCount[currentPointIndex] < point.totalLoopCount;
}

// ---- every frame

void FollowSplineMotion::UpdateBaseMotion() {
    newPosition = Moved().LocalPosition();
    if (currentLoopCount.empty()) return;               // there is no path
    if (options.resetAfterSkip && IsHeldBySkip()) return;
    Advance(DeltaTime());
}

void FollowSplineMotion::Advance(float step) {
    const Vec2 position = Moved().LocalPosition();
    // Done once: shifts the path so that the current point lies where the unit is. A unit at (5,
    // 0) and a point at (2, 3) add (3, -3).
    if (options.isRelativeMotion && !std::exchange(initialisationDone, true)) positionOffset += position - CurrentPoint().position;
    UpdateSpeedOverTime(step);
    const float flown = WaitAtPoint(step);
    if (Jump()) return;
    // The lower limit keeps the unit moving even at a tiny factor; only MovementIsStopped() brings
    // the speed to 0.
    const float speed = MovementIsStopped() ? 0 : std::max(Speed() * speedOverTimeFactorCurrent, slowestOnPath);
    newPosition = Vec3(GetNextPosition(position - positionOffset, speed * flown) + positionOffset, 0);
}

void FollowSplineMotion::UpdateSpeedOverTime(float step) {
    if (!speedOverTime || speedOverTime->empty()) return;
    const auto [duration, factor] = std::pair((*speedOverTime)[speedOverTimePointer].x, (*speedOverTime)[speedOverTimePointer].y);
    speedOverTimeTimer += step;
    const bool isOver = speedOverTimeTimer >= duration;
    // Blends from the current factor, not from the one at the entry's start, so the change is not
    // linear: from 0 to 1 in 2 seconds, steps of 0.5 give 0.25, then 0.625. A duration of 0 counts
    // as over, so it is not divided by.
    speedOverTimeFactorCurrent = isOver ? factor : engine::Lerp(speedOverTimeFactorCurrent, factor, speedOverTimeTimer / duration);
    speedOverTimeStop = factor == 0;
    // The last entry stays in force, since the pointer does not move past it.
    if (!isOver || speedOverTimePointer + 1 == speedOverTime->size()) return;
    ++speedOverTimePointer;
    speedOverTimeTimer = 0;
}

// Waits if the unit has to pause at the point that it has reached. Returns how many seconds of `step` remain for flying.
float FollowSplineMotion::WaitAtPoint(float step) {
    // With a pause of 1 second, 0.75 already waited and a step of 0.5, 0.25 is left to wait and
    // 0.25 remains for flying.
    const float left = CurrentPoint().pauseDuration - stayAtPointTimer;
    if (left <= 0) return step;
    stayAtPointTimer += std::min(step, left);
    if (step < left) return 0;
    // Set exactly, so that rounding cannot leave a tiny rest to wait for in the next step.
    stayAtPointTimer = CurrentPoint().pauseDuration;
    pathIndex = 0;
    return step - left;
}

bool FollowSplineMotion::Jump() {
    const int target = CurrentPoint().jumpIndex;
    // An index of 0 or less means no jump, so a jump cannot lead to the first point. An index past
    // the end is ignored.
    if (target <= 0 || std::size_t(target) >= flightData->size()) return false;
    movingObject->MakeJump(Vec3((*flightData)[std::size_t(target)].position + positionOffset, 0));
    currentPointIndex = std::size_t(target);
    pathIndex = 0;
    return true;
}

Vec2 FollowSplineMotion::GetNextPosition(Vec2 position, float distance) {
    while (distance > 0 && !reachedEnd) {
        const float before = distance;
        position = MoveOnSegment(position, distance);
        // The position is in path coordinates, so the offset is added before comparing it with the
        // unit's previous place. Later steps skip the loop and fly on in this direction.
        if (reachedEnd) finalDirection = VaskMath::Normalize(position + positionOffset - Vec2(previousLocalPosition));
        else if (engine::NearlyEqual(distance, before)) break;      // a path without any length
    }
    return reachedEnd ? position + finalDirection * distance : position;
}

// Moves towards the next sample of the curve, or after the last sample to the next point. Subtracts the distance flown from
// `distance`.
Vec2 FollowSplineMotion::MoveOnSegment(Vec2 position, float& distance) {
    const FlightPoint& point = CurrentPoint();
    const bool isLoop = IsFlyingLoop();
    const std::vector<Vec2>& samples = isLoop ? point.toNextLoopPoint : point.toNextPathPoint;
    const int nextPoint = isLoop ? point.nextLoopPointIndex : point.nextPathPointIndex;
    // Adding 1 on the left, instead of subtracting it from the size, also works for an empty list,
    // where the unsigned size would wrap round.
    const bool hasSample = pathIndex + 1 < samples.size();
    if (!hasSample && (nextPoint < 0 || std::size_t(nextPoint) >= flightData->size())) {
        // The distance stays as it is, so GetNextPosition() can fly it in the final direction.
        reachedEnd = true;
        return position;
    }
    const Vec2 target = hasSample ? samples[pathIndex + 1] : (*flightData)[std::size_t(nextPoint)].position;
    const float length = glm::distance(position, target);
    // With a distance of 2 and a length of 8 the unit goes a quarter of the way. With 10 it
    // reaches the target and 2 are left.
    if (distance < length) {
        position += (target - position) * (distance / length);
        distance = 0;
        return position;
    }
    distance -= length;
    if (hasSample) {
        ++pathIndex;
    } else {
        ArriveAt(nextPoint);
        if (CurrentPoint().pauseDuration > 0) distance = 0;     // the unit pauses here, so it flies no farther in this frame
    }
    return target;
}

void FollowSplineMotion::ArriveAt(int nextPoint) {
    // Read before the count and the point change, because IsFlyingLoop() depends on both. The lap
    // is counted at the point where the loop began.
    const bool wasLoop = IsFlyingLoop();
    if (wasLoop) ++currentLoopCount[currentPointIndex];
    currentPointIndex = std::size_t(nextPoint);
    stayAtPointTimer = 0;
    pathIndex = 0;
    const bool isLast = currentPointIndex + 1 == flightData->size();
    // The last point ends the path only when its own loops are done. After a loop, MoveOnSegment()
    // finds the end when there is no next point.
    if (!wasLoop && isLast && currentLoopCount[currentPointIndex] >= CurrentPoint().totalLoopCount) reachedEnd = true;
}

float FollowSplineMotion::GetRotation() {
    if (facing == FACING::PLAYER) {
        Ref wingmen = WingmanManager::Instance();
        if (wingmen && wingmen->leader) newRotation = RotationTowardsWorldPoint(wingmen->leader->object->Position());
        return newRotation;
    }
    if (facing != FACING::PATH) return BasicFlightMotion::GetRotation();
    // Without movement there is no direction, so the last rotation stays.
    if (Vec2(newPosition) == Vec2(previousLocalPosition)) return newRotation;
    newRotation = RotationTowardsTarget(newPosition);
    if (options.slowTurn) {
        const float turn = Speed() * speedOverTimeFactorCurrent * DeltaTime() * GameConstants::Motions::SLOW_TURN_FACTOR;      // degrees
        newRotation = engine::MoveTowardsAngle(Moved().LocalAngles().z, newRotation, turn);
    }
    return newRotation;
}

// Gives the heading at the start of a curve at once, without a turning limit, from its first two
// samples: (0, 0) and (1, 0) give -90. With fewer samples the nose points up.
float FollowSplineMotion::GetJumpRotation() {
    if (facing == FACING::ANGLE || currentLoopCount.empty()) return GetRotation();
    Vec2 way{0, 1};
    if (facing == FACING::PLAYER) {
        Ref wingmen = WingmanManager::Instance();
        if (wingmen && wingmen->leader) way = wingmen->leader->object->Position() - Moved().Position();
    } else {
        const std::vector<Vec2>& samples = IsFlyingLoop() ? CurrentPoint().toNextLoopPoint : CurrentPoint().toNextPathPoint;
        if (samples.size() > 1) way = samples[1] - samples[0];
    }
    return std::atan2(way.y, way.x) * engine::DegreesPerRadian - 90;
}

// ---- skipped cutscenes

bool FollowSplineMotion::IsHeldBySkip() {
    Ref skip = SkipHandler::Instance();
    if (!skip) return false;
    if (!std::exchange(skipRegistrationDone, true)) {
        splineStartPosition = Moved().LocalPosition();
        skip->OnResetSkipping.Add(this, &FollowSplineMotion::ResetToStartAfterSkip);
    }
    // Stays true after the skipping is over, until BeginAnew() clears it. Otherwise the unit would
    // fly on during the frames before its reset.
    skippingActive |= SkipHandler::IsSkippingActive();
    return skippingActive;
}

void FollowSplineMotion::ResetToStartAfterSkip() {
    if (Ref game = GameController::Instance()) game->Start(ResetAfterDelay(this));
}

Routine FollowSplineMotion::ResetAfterDelay(Ref<FollowSplineMotion> motion) {
    for (int frame = 0; frame < 2; ++frame) co_await NextFrame();
    // Tested after the wait, because the motion or its unit may be gone by then.
    if (!motion || !motion->movingObject) co_return;
    // The motion is told of every skip, even if the unit has another motion by now.
    if (motion->movingObject->motionHandler->Has(motion.Get())) motion->BeginAnew();
    else if (Ref skip = SkipHandler::Instance()) skip->OnResetSkipping.Remove(motion, &FollowSplineMotion::ResetToStartAfterSkip);
}

void FollowSplineMotion::BeginAnew() {
    currentPointIndex = 0;
    pathIndex = 1;
    std::ranges::fill(currentLoopCount, 0);
    stayAtPointTimer = 0;
    reachedEnd = skippingActive = false;
    newPosition = Vec3(splineStartPosition, 0);
    // Needed before Advance(), which starts from the unit's actual position and not from
    // newPosition.
    Moved().SetLocalPosition(newPosition);
    if (options.skipResetStartTime <= 0 || currentLoopCount.empty()) return;
    // One long step: 2 seconds at speed 3 cover 6 units, but a point with a pause ends the flight
    // early, and the speed table moves on by one entry at most.
    Advance(options.skipResetStartTime);
    Moved().SetLocalPosition(newPosition);
}

} // namespace Vask
