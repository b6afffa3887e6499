/*
 * Moves an aircraft in dashes with short rests between them. UpdateBaseMotion either counts down
 * the rest or speeds up, moves towards `currentTarget` and, on arrival, lets Rest choose a pause
 * and the next target. The result is left in `newPosition`, as a global position. Without a blood
 * lust the rage is fixed at a half and targets behind friends are refused; with one, the rage sets
 * speed, jitter and rests, and friends are not avoided.
 */
#include "wingmen/hindrances/WingmanEnragedMotion.h"

#include "audio/SoundFxHandler.h"
#include "core/VaskMath.h"
#include "core/time/VaskTime.h"
#include "engine/base/Random.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"
#include "wingmen/hindrances/BloodLustHindrance.h"
#include "world/camera/BattleArea.h"

namespace Vask {

static constexpr float slowestDash = 1.5f;      // units a second at the highest altitude
static constexpr float halfRage = 0.5f;

// `currentSpeed` is computed from `startScale`, so `startScale` must stay declared before it in
// the class.
WingmanEnragedMotion::WingmanEnragedMotion(IHasMotion* movingObject, Vec2 extent, SoundInstanceRef engineSound, BloodLustHindrance* bloodLust)
    : BasicFlightMotion(movingObject, FACING::ANGLE, 90), startScale(AltitudeScale()), currentSpeed(slowestDash * startScale),
      engineSound(engineSound), bloodLust(bloodLust) {
    returnsGlobalPosition = true;
    Ref battleArea = BattleArea::Instance();
    movementCenter = Vec2(battleArea->object->Position());
    enragedMovementSectorExtent = extent * Vec2(battleArea->battleAreaInnerBounds.extents);
    newPosition = Moved().Position();
    // Needs the centre and the extent set above.
    currentTarget = GetRandomTarget();
}

// Returns whether a straight flight to the target keeps away from all friends, because a touch costs a life. If a friend is too
// near already, the flight must at least not come any nearer.
bool WingmanEnragedMotion::IsClearOfFriends(Vec2 target) const {
    constexpr float berth = 1.5f;               // units at the highest altitude
    const Vec2 here(Moved().Position()), way = target - here;
    return std::ranges::all_of(WingmanManager::Instance()->GetGoodGuys(false, true), [&](const Wingman* wingman) {
        const Vec2 there = Vec2(wingman->object->Position()) - here;
        // Finds the point of the flight nearest to the friend, as a part from 0 to 1 of the way.
        // For a target at (10, 0) and a friend at (4, 1) it is 40 / 100 = 0.4, so the distance is
        // 1: too near at a scale of 1. The lower limit prevents a division by zero when the target
        // is here.
        const float part = engine::Clamp01(glm::dot(there, way) / std::max(glm::dot(way, way), 0.01f));
        return wingman->object == &Moved() || glm::distance(there, way * part) >= std::min(berth * AltitudeScale(), glm::length(there));
    });
}

// Returns a random place, far from the aircraft if possible.
Vec2 WingmanEnragedMotion::GetRandomTarget() const {
    constexpr int mostTries = 100;
    constexpr float farEnough = 25;             // squared distance: 5 units at the highest altitude
    engine::Random& random = engine::Random::Play();
    const Vec2 here(Moved().Position());
    const engine::Bounds& visibleArea = BattleArea::Instance()->battleAreaInnerBounds;
    // If no place passes the test below, the aircraft stays where it is.
    Vec2 target = here;
    for (int i = 0; i < mostTries; ++i) {
        const Vec2 place = movementCenter + Vec2{random.Float(-1, 1), random.Float(-1, 1)} * enragedMovementSectorExtent;
        // Clamped before the test, because the flight leads to the clamped place.
        const Vec2 visible = glm::clamp(place, Vec2(visibleArea.Min()), Vec2(visibleArea.Max()));
        if (!bloodLust && !IsClearOfFriends(visible)) continue;
        // Kept even if it is near, in case no later try finds a farther one.
        target = visible;
        if (VaskMath::SqrDistance(place, here) >= farEnough / AltitudeScale()) break;
    }
    return target;
}

void WingmanEnragedMotion::UpdateBaseMotion() {
    newPosition = Moved().Position();
    // The timer begins just above zero, so the motion starts in this branch, which revs the engine
    // before the first dash.
    if (waitForNewTargetTimer > 0) {
        waitForNewTargetTimer -= VaskTime::gameplayAndFX.deltaTime;
        PitchSoundTest();
        currentSpeed = slowestDash * startScale;
        return;
    }
    const float rage = bloodLust ? bloodLust->GetRageProgress() : halfRage;
    Accelerate(rage);
    Vec2 place = engine::MoveTowards(Vec2(newPosition), currentTarget, DeltaTime() * currentSpeed);
    if (bloodLust) place += engine::Random::Play().InsideDisc() * (0.1f * rage);
    newPosition = Vec3(place, newPosition.z);
    // The jitter moves the aircraft by up to 0.1 × rage, so a blood lust needs the wider tolerance
    // to arrive.
    if (PositionReached(newPosition, Vec3(currentTarget, newPosition.z), bloodLust ? 0.2f : 0.1f)) Rest(rage);
}

void WingmanEnragedMotion::Accelerate(float rage) {
    constexpr float speedingUp = 20, slowingDown = -30;
    const float scale = AltitudeScale();
    // The braking distance grows with the root of the speed: at a scale of 1 and a speed of 9,
    // braking begins within 3 units.
    const bool isClose = VaskMath::SqrDistance(Vec2(newPosition), currentTarget) < startScale * currentSpeed;
    currentSpeed += DeltaTime() * (isClose ? slowingDown : speedingUp) * scale;
    currentSpeed = VaskMath::Clamp(currentSpeed, slowestDash * startScale * scale, Speed());
    // A rage of 0 gives two thirds of the speed, 0.5 leaves it unchanged, 1 gives four thirds, and
    // more than 1 stops the dash. This comes after the clamping, so the result may lie outside
    // those limits.
    currentSpeed *= rage > 1 ? 0 : (rage - halfRage) * 0.666f + 1;
}

void WingmanEnragedMotion::Rest(float rage) {
    engine::Random& random = engine::Random::Play();
    // A rage of 0.5 skips the rest in 60 of 100 cases; without a blood lust it is 25.
    const bool dashesOn = random.Value() < (bloodLust ? rage + 0.1f : 0.25f);
    waitForNewTargetTimer = dashesOn ? 0 : random.Float(0.375f, 0.75f);
    // Must follow the timer's new value: it revs at once if there is no rest. Otherwise
    // UpdateBaseMotion revs when the rest runs out.
    PitchSoundTest();
    currentTarget = GetRandomTarget();
}

void WingmanEnragedMotion::PitchSoundTest() const {
    constexpr float revving = 2;                // seconds
    Ref sounds = SoundFxHandler::Instance();
    if (waitForNewTargetTimer <= 0 && engineSound && sounds) sounds->BellCurvePitch(revving, engineSound->currentSoundVariation);
}

} // namespace Vask
