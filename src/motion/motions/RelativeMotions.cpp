/*
 * Computes small movements that lie on top of a unit's flight: hovering from sine waves, banking
 * from the change of angle or place since the last frame, and trembling between random points.
 * Each update runs on the unit's own time, so the effects slow down or stop with it. The results
 * are left in members and do not move the unit here.
 */
#include "motion/motions/RelativeMotions.h"

#include "core/VaskMath.h"
#include "core/constants/Motions.h"
#include "core/constants/Player.h"
#include "core/time/VaskTime.h"
#include "engine/base/Random.h"
#include "engine/object/SceneObject.h"

#include <cmath>

namespace Vask {

static float StepOf(const Ref<IHasMotion>& unit) { return unit->timeRef->deltaTime; }

// ---- hovering

RandomHoverMotion::RandomHoverMotion(IHasMotion* movingObject, float idleSpeedMod, std::optional<Vec2> tilt, std::optional<Vec2> hover)
    : movingObject(movingObject), tiltFactor(tilt.value_or(Vec2(0, 1))), hoverFactor(hover.value_or(Vec2(1, 1))),
      timer(engine::Random::Play().Value() * 13), randomFactor(engine::Random::Play().Float(1, 2)) {
    SetRandomSpeedMod(idleSpeedMod);
}

// Multiplies the present wave speeds, so repeated calls add up: two calls with 2 give about 4
// times the speed. The random 5 percent differs for each wave.
void RandomHoverMotion::SetRandomSpeedMod(float newSpeedMod) {
    for (float* waveSpeed : {&randomTiltSpeed, &randomMoveSpeed, &randomScaleSpeed})
        *waveSpeed *= engine::Random::Play().Float(0.95f, 1.05f) * newSpeedMod;
}

void RandomHoverMotion::ModifyRandomSpeedMod(float modifier, float modificationDuration) {
    speed.Begin(modifier, modificationDuration);
}

void RandomHoverMotion::ModifyIdleStrength(float modifier, float modificationDuration) {
    strength.Begin(modifier, modificationDuration);
}

// Starts from the current value, so a change that interrupts another causes no jump. The modifier
// applies to the previous goal: 0.5 and later 2 lead back to the old value, even if the first
// change was not finished.
void RandomHoverMotion::Change::Begin(float modifier, float seconds) {
    from = current;
    to *= modifier;
    timer = 0;
    duration = seconds;
}

void RandomHoverMotion::Change::Advance(float step) {
    if (engine::NearlyEqual(current, to)) return;
    timer += step;
    // A duration of 0 reaches the goal at once, without a division.
    current = timer < duration ? engine::Lerp(from, to, timer / duration) : to;
}

void RandomHoverMotion::UpdateRelativeMotion() {
    using namespace GameConstants::Motions;
    const float step = StepOf(movingObject);
    // The speed factor scales the time that is added, not the total. Otherwise a change of speed
    // would make the waves jump to another phase.
    timer += step * speed.current;
    const Vec2 tilt = tiltFactor * (TILT_AMPLITUDE * strength.current), hover = hoverFactor * (MOVE_AMPLITUDE * strength.current);
    deltaRotation = {std::sin(randomFactor * (timer * randomTiltSpeed + 1)) * tilt.x, std::sin(timer * randomTiltSpeed) * tilt.y, 0};
    deltaPosition = {std::sin(timer * randomMoveSpeed + randomFactor) * hover.x,
                     std::sin(timer * randomMoveSpeed * randomFactor) * hover.y, 0};
    deltaScale = 1 + SCALE_AMPLITUDE * std::sin(timer * randomScaleSpeed);
    speed.Advance(step);
    strength.Advance(step);
}

// ---- banking

TiltMotion::TiltMotion(IHasMotion* movingObject, float tiltSpeedModifier, float maxTilt, bool useRotation, float tiltSpeed)
    : movingObject(movingObject), maxTiltAmplitude(maxTilt), tiltSpeed(tiltSpeedModifier * tiltSpeed), useRotation(useRotation) {}

// `last` holds an angle in one mode and an x position in the other, so it must not survive the
// switch.
void TiltMotion::ChangeTiltingType(bool newUseRotation) {
    Reset();
    useRotation = newUseRotation;
}

void TiltMotion::Reset() { currentXMovementTilt = last = 0; }

void TiltMotion::UpdateRelativeMotion() {
    constexpr float intoTurns = 20, againstMovement = GameConstants::Player::PLAYER_TILT_FACTOR, largest = 300;
    const SceneObject& unit = *movingObject->transform();
    const float now = useRotation ? unit.Angles().z : unit.Position().x;
    // The target depends on the change in this one frame, so a unit that flies steadily straight
    // levels out again. With a maxTiltAmplitude of 30, a turn of 0.5 degrees gives 0.5 * 30 * 20 =
    // 300, just at the limit.
    const float target = useRotation ? VaskMath::Clamp((last - now) * maxTiltAmplitude * intoTurns, -largest, largest)
                                     : (now - last) * maxTiltAmplitude * againstMovement;
    last = now;
    currentXMovementTilt = VaskMath::Clamp(engine::Lerp(currentXMovementTilt, target, tiltSpeed * StepOf(movingObject)),
                                           -maxTiltAmplitude, maxTiltAmplitude);
}

// ---- trembling

ShiverMotion::ShiverMotion(IHasMotion* movingObject, float shiverStrength, float shiverSpeed)
    : movingObject(movingObject), shiverStrength(shiverStrength), newShiverStrength(shiverStrength), shiverSpeed(shiverSpeed) {
    UpdateShiverTarget();
}

void ShiverMotion::ChangeShiverStrength(float newStrength, float seconds) {
    newShiverStrength = newStrength;
    shiverStrengthChangeTime = seconds;
    changeTimer = 0;
}

void ShiverMotion::UpdateShiverTarget() {
    previousTarget = newTarget;
    newTarget = engine::Random::Play().InsideDisc() * shiverStrength;
    shiverTimer = 0;
    // The time follows from the target's distance to the centre: 2 units at a speed of 4 take 0.5
    // seconds. A strength of 0 gives a duration of 0, which the update handles apart to avoid
    // dividing by it.
    shiverDuration = glm::length(newTarget) / shiverSpeed;
}

void ShiverMotion::UpdateRelativeMotion() {
    const float step = StepOf(movingObject);
    shiverTimer += step;
    deltaPosition = Vec3(engine::Lerp(previousTarget, newTarget, shiverDuration > 0 ? shiverTimer / shiverDuration : 1), 0);
    if (shiverTimer >= shiverDuration) UpdateShiverTarget();
    if (engine::NearlyEqual(shiverStrength, newShiverStrength)) return;
    changeTimer += step;
    const float progress = shiverStrengthChangeTime > 0 ? changeTimer / shiverStrengthChangeTime : 1;
    // Blends from the strength already reached, so the change is faster than linear. From 1 to 0
    // in one second, with steps of 0.25, it goes 0.75, 0.375, 0.094, 0. The new strength shows
    // when the next target is chosen.
    shiverStrength = engine::Lerp(shiverStrength, newShiverStrength, progress);
}

} // namespace Vask
