/*
 * Steers a hunter through four states, one step a frame. It flies on until its altitude matches
 * the target's, homes in for a set time, dives in from the top edge a set number of times, then
 * flies out and reports the end once it is outside. A difference in altitude cuts the hunt short.
 * The position moves along the unit's own up direction, so the heading alone decides where it
 * goes.
 */
#include "motion/FollowOverAltitudeMotion.h"

#include "core/VaskMath.h"
#include "motion/MotionHandler.h"
#include "wingmen/FormationTarget.h"
#include "world/BattleArea.h"

#include <cmath>

namespace Vask {

FollowOverAltitudeMotion::FollowOverAltitudeMotion(IHasMotion* movingObject, FormationTarget* formationTarget, float followDuration,
                                                   int screenCrossedMax, float rotationSpeed)
    : MoveToSpotMotion(movingObject, nullptr, RotationType::IDENTITY, rotationSpeed, 90), formationTarget(formationTarget),
      followDuration(followDuration), screenCrossedMax(screenCrossedMax) {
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

void FollowOverAltitudeMotion::Reset() {
    // Cleared first, or UpdateTarget would take an unchanged target for a known one and return
    // before it sets motionTarget, which is passed on below.
    previousTarget = nullptr;
    enteredBattleArea = false;
    UpdateTarget();
    screenCrossedCounter = 0;
    followTimer = 0;
    ResetMotion(motionTarget.Get());
}

void FollowOverAltitudeMotion::ResetMotion(SceneObject* newTarget) {
    ChangeRotationTarget(newTarget);
    ChangeRotationType(RotationType::PATH, 90);
    motionTarget = newTarget;
    followState = FollowState::LAYERCHANGE_ONGOING;
    reachedEnd = false;
}

void FollowOverAltitudeMotion::UpdateTarget() {
    const Ref<IHasHealthHandler> target = formationTarget ? formationTarget->target : nullptr;
    if (!target) return;
    // Read anew at each call, even for a known target, so that a change of its altitude is
    // noticed. Without a target, the last altitude and motionTarget stay.
    desiredAltitude = target->altitude;
    if (previousTarget == target->transform()) return;
    previousTarget = motionTarget = target->transform();
    ChangeRotationTarget(target->transform());
}

void FollowOverAltitudeMotion::FlyOn() {
    newPosition = movingObject->motionHandler->realPosition + Moved().Up() * (Speed() * DeltaTime());
}

void FollowOverAltitudeMotion::UpdateBaseMotion() {
    Ref battleArea = BattleArea::Instance();
    const Vec3 position = movingObject->motionHandler->realPosition;
    const bool isOutside = battleArea && !battleArea->IsInsideBattleAreaExtended(position);
    switch (followState) {
        case FollowState::LAYERCHANGE_ONGOING:
            if (IsAtDesiredAltitude()) {
                followState = FollowState::FOLLOWING;
                ChangeRotationType(RotationType::TARGETING, 0);
                UpdateTarget();
                newPosition = position;
            } else {
                FlyOn();
                reachedEnd = isOutside;
            }
            break;
        case FollowState::FOLLOWING: Follow(isOutside); break;
        case FollowState::NOSEDIVE: Dive(isOutside); break;
        case FollowState::FLY_OUT:
            FlyOn();
            reachedEnd = isOutside;
            break;
    }
}

void FollowOverAltitudeMotion::Follow(bool isOutside) {
    if (followTimer < followDuration) {
        followTimer += DeltaTime();
        if (followTimer >= followDuration) ChangeRotationType(RotationType::IDENTITY, 0);      // it turns no more
    }
    UpdateTarget();
    FlyOn();
    if (!IsAtDesiredAltitude()) followState = FollowState::FLY_OUT;
    if (!isOutside) return;
    followState = FollowState::FLY_OUT;
    // A maximum of 2 gives two dives: the first two exits find the counter at 0 and 1, the third
    // finds it at 2 and flies out.
    if (screenCrossedCounter >= screenCrossedMax) return;
    PrepareNextNoseDive();
    followState = FollowState::NOSEDIVE;
}

// Call it only when the unit is outside, which proves that there is a battle area, and after
// FlyOn, whose newPosition it replaces with the start of the dive.
void FollowOverAltitudeMotion::PrepareNextNoseDive() {
    Ref battleArea = BattleArea::Instance();
    enteredBattleArea = false;
    ++screenCrossedCounter;
    const Vec3 extents = battleArea->battleAreaExtendedBounds.extents;
    newPosition = {engine::Random::Play().OnSphere().x * extents.x, extents.y, 0};
    if (!motionTarget) return;
    const Vec3 way = motionTarget->Position() - newPosition;
    // The nose points up at angle 0, while atan2 counts from the right, hence the 90. A target
    // straight below gives -90 - 90 = -180, nose down.
    Moved().SetAngles({0, 0, std::atan2(way.y, way.x) * engine::DegreesPerRadian - 90});
}

void FollowOverAltitudeMotion::Dive(bool isOutside) {
    UpdateTarget();
    FlyOn();
    if (!IsAtDesiredAltitude()) {
        followState = FollowState::FLY_OUT;
    } else if (!enteredBattleArea) {
        Ref battleArea = BattleArea::Instance();
        // A dive starts at the extended edge, so leaving counts only once the inner area was
        // entered; otherwise the start itself could pass for an exit.
        enteredBattleArea = battleArea && battleArea->IsInsideBattleArea(movingObject->motionHandler->realPosition);
    } else if (isOutside) {
        if (screenCrossedCounter >= screenCrossedMax) followState = FollowState::FLY_OUT;
        else PrepareNextNoseDive();
    }
}

float FollowOverAltitudeMotion::GetRotation() {
    const bool homesIn = followState == FollowState::FOLLOWING && IsAtDesiredAltitude() && rotationType == RotationType::TARGETING;
    return homesIn ? MoveToSpotMotion::GetRotation() : Moved().LocalAngles().z;
}

} // namespace Vask
