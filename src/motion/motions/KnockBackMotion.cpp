/*
 * Pushes an aircraft in a fixed direction for KNOCK_TIME, holds it in place for KNOCK_DELAY, then
 * removes itself and starts the return to formation. UpdateBaseMotion computes the place, and
 * GetPosition limits it for the players' aircraft. The rotation is read once in the constructor
 * and stays the same throughout.
 */
#include "motion/motions/KnockBackMotion.h"

#include "core/VaskMath.h"
#include "core/constants/Motions.h"
#include "core/time/VaskTime.h"
#include "motion/MotionHandler.h"
#include "motion/motions/ReturnToFormationMotion.h"
#include "units/aircraft/Aircraft.h"
#include "world/camera/BattleArea.h"

namespace Vask {

// The direction is normalised, so its length has no influence on the push; `strength` alone scales
// it.
KnockBackMotion::KnockBackMotion(Aircraft* aircraft, float strength, Vec2 direction, VaskTimeInformation* timeRef)
    : aircraft(aircraft), strengthMultiplier(strength), direction(VaskMath::Normalize(direction), 0), timeRef(timeRef),
      absoluteRotation(aircraft->object->Angles().z) {
    Reset();
}

// Takes the current place as the one to hold, but leaves the timer running.
void KnockBackMotion::Reset() { absolutePosition = aircraft->object->LocalPosition(); }

void KnockBackMotion::UpdateBaseMotion() {
    using namespace GameConstants::Motions;
    // The speed is in units a second, the times are in seconds.
    constexpr float speed = STRENGTH, pushed = KNOCK_TIME, over = KNOCK_TIME + KNOCK_DELAY;
    // After the end, this keeps the clean-up from running a second time. While the aircraft's own
    // time stands still, the push waits, even if `timeRef` goes on.
    if (reachedEnd || aircraft->timeRef->deltaTime <= 0) return;
    timer += timeRef->deltaTime;
    // Once the push is over, absolutePosition is no longer changed here, which holds the aircraft
    // still during the delay.
    if (timer < pushed) absolutePosition = aircraft->object->LocalPosition() + direction * (speed * strengthMultiplier * timeRef->deltaTime);
    if (timer <= over) return;
    reachedEnd = true;
    KnockBackCleanUpForAircrafts();
}

void KnockBackMotion::KnockBackCleanUpForAircrafts() {
    aircraft->motionHandler->UnregisterCurrentBaseMotion();
    ReturnToFormationMotion::SendBack(aircraft.Get());
}

// Returns where the push has taken the aircraft. It never takes the players' aircraft out of the battle area.
Vec3 KnockBackMotion::GetPosition() {
    Ref battleArea = BattleArea::Instance();
    if (aircraft->object->tag != "Player" || !battleArea) return absolutePosition;
    // The bounds shrink by the radius, so the whole aircraft stays inside: with a left edge at -10
    // and a radius of 1, x stops at -9.
    const Vec3 low = battleArea->battleAreaBounds.Min() + aircraft->radius(), high = battleArea->battleAreaBounds.Max() - aircraft->radius();
    absolutePosition.x = VaskMath::Clamp(absolutePosition.x, low.x, high.x);
    absolutePosition.y = VaskMath::Clamp(absolutePosition.y, low.y, high.y);
    return absolutePosition;
}

} // namespace Vask
