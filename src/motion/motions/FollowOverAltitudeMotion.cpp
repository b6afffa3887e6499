/*
 * Steers a hunting unit through its states: reach the target's altitude, home in, dive from the
 * top edge, leave. In each update the unit flies along its own nose, so its rotation alone sets
 * the course: GetRotation() turns it while it homes in, and PrepareNextNoseDive() aims it once for
 * each dive. UpdateTarget() has to run before the states are handled, because they compare the
 * unit's altitude with the one it stores.
 */
#include "motion/motions/FollowOverAltitudeMotion.h"

#include "engine/base/Random.h"
#include "motion/MotionHandler.h"
#include "wingmen/FormationTarget.h"
#include "world/camera/BattleArea.h"

#include <cmath>

namespace Vask {

FollowOverAltitudeMotion::FollowOverAltitudeMotion(IHasMotion* movingObject, FormationTarget* target, float followDuration,
                                                   int screenCrossedMax, float rotationSpeed)
    : MoveToSpotMotion(movingObject, target && target->target ? target->target->transform() : nullptr, RotationType::IDENTITY,
                       rotationSpeed, 90),
      formationTarget(target), followDuration(followDuration), screenCrossedMax(screenCrossedMax) {}

void FollowOverAltitudeMotion::Reset() {
    followState = FollowState::LAYERCHANGE_ONGOING;
    // Cleared before UpdateTarget(), which would otherwise take the target for unchanged and not
    // hand it to the rotation again.
    previousTarget = nullptr;
    enteredBattleArea = reachedEnd = false;
    screenCrossedCounter = 0;
    followTimer = 0;
    UpdateTarget();
}

void FollowOverAltitudeMotion::SetScreenCrossedMax(int newMaximumAmount, bool reset) {
    screenCrossedMax = newMaximumAmount;
    if (reset) screenCrossedCounter = 0;
}

void FollowOverAltitudeMotion::SetFollowDuration(float newFollowDuration, bool reset) {
    followDuration = newFollowDuration;
    if (reset) followTimer = 0;
}

void FollowOverAltitudeMotion::UpdateTarget() {
    const Ref<IHasHealthHandler> unit = formationTarget ? formationTarget->target : nullptr;
    if (!unit) return;
    // Read before the check for an unchanged target, since the same target can change its
    // altitude. If the target is gone, the last altitude stays.
    desiredAltitude = unit->altitude;
    if (previousTarget == unit->transform()) return;
    previousTarget = motionTarget = unit->transform();
    ChangeRotationTarget(unit->transform());
}

void FollowOverAltitudeMotion::UpdateBaseMotion() {
    const Vec3 position = movingObject->motionHandler->realPosition;
    Ref battleArea = BattleArea::Instance();
    const bool isOutside = battleArea && !battleArea->IsInsideBattleAreaExtended(position);
    newPosition = position + Moved().Up() * (Speed() * DeltaTime());
    UpdateTarget();
    switch (followState) {
        case FollowState::LAYERCHANGE_ONGOING:
            if (!IsAtAltitudeOfTarget()) {
                reachedEnd = isOutside;
                break;
            }
            followState = FollowState::FOLLOWING;
            ChangeRotationTarget(motionTarget.Get());
            break;
        case FollowState::FOLLOWING: Follow(isOutside); break;
        case FollowState::NOSEDIVE: Dive(isOutside); break;
        case FollowState::FLY_OUT:
            reachedEnd = isOutside;
            // Otherwise a unit that was never in view could not leave the fight, and the level would wait for it forever.
            movingObject->rootUnit->enteredBattleArea = true;
            break;
    }
}

void FollowOverAltitudeMotion::Follow(bool isOutside) {
    if (followTimer < followDuration) {
        followTimer += DeltaTime();
        // Runs once, when the time is up, because the outer check fails from then on.
        if (followTimer >= followDuration) ChangeRotationType(RotationType::IDENTITY, 0);
    }
    if (!IsAtAltitudeOfTarget()) followState = FollowState::FLY_OUT;
    else if (isOutside) PrepareNextNoseDive();
}

void FollowOverAltitudeMotion::Dive(bool isOutside) {
    Ref battleArea = BattleArea::Instance();
    if (!IsAtAltitudeOfTarget()) followState = FollowState::FLY_OUT;
    else if (!enteredBattleArea) enteredBattleArea = battleArea && battleArea->IsInsideBattleArea(movingObject->motionHandler->realPosition);
    else if (isOutside) PrepareNextNoseDive();
}

// Puts the unit at the top of the screen, heading for the target.
void FollowOverAltitudeMotion::PrepareNextNoseDive() {
    Ref battleArea = BattleArea::Instance();
    // With a maximum of 2, the calls at counts 0 and 1 start a dive, and the third makes the unit
    // leave.
    if (screenCrossedCounter >= screenCrossedMax || !battleArea || !motionTarget) {
        followState = FollowState::FLY_OUT;
        return;
    }
    ++screenCrossedCounter;
    followState = FollowState::NOSEDIVE;
    enteredBattleArea = false;
    const engine::Bounds& area = battleArea->battleAreaExtendedBounds;
    // Replaces the forward step of this update. With the centre at 0, extents of 10 and a random
    // 0.5, x is 5.
    newPosition = {area.center.x + engine::Random::Play().OnSphere().x * area.extents.x, area.Max().y, 0};
    const Vec3 way = motionTarget->Position() - newPosition;
    // A target straight below gives -90 - 90 = -180, nose down. The dive keeps this angle, even if
    // the target moves.
    Moved().SetAngles({0, 0, std::atan2(way.y, way.x) * engine::DegreesPerRadian - 90});
}

float FollowOverAltitudeMotion::GetRotation() {
    const bool isHoming = followState == FollowState::FOLLOWING && IsAtAltitudeOfTarget();
    return isHoming ? MoveToSpotMotion::GetRotation() : Moved().LocalAngles().z;
}

} // namespace Vask
