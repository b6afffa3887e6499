/*
 * Moves the boss, its parts and its falling wreck over many frames. A flight of the whole boss
 * keeps its goal and speed in members that SetupMovementAction sets and MovementAction advances
 * once a frame, so two such flights cannot run at once. Tilts, changes of scale and shifts by a
 * distance remember what they have added and apply just the difference, which leaves other motion
 * of the same object intact. DeathRoutine flies the wreck to its starting point, shakes it, lets
 * it fall and finally sets `deathThroesFinished`.
 */
#include "bosses/common/Boss.h"

#include "audio/Sounds.h"
#include "bosses/common/Switcher.h"
#include "core/VaskMath.h"
#include "core/time/Waits.h"
#include "core/types/SoundFxLabel.h"
#include "motion/MotionHandler.h"
#include "story/cutscenes/SkipHandler.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/CameraSystem.h"
#include "world/layers/LayerManager.h"

namespace Vask {

static constexpr float bossSmoothTime = 0.01f;      // seconds in which the boss reaches its full speed
static constexpr float bossIsThere = 0.1f;          // units from its goal; when the boss is this close, it counts as arrived

// ---- the whole boss

void Boss::SetupMovementAction(Vec2 initialSpeed, Vec2 target, float maxSpeed) {
    // SmoothDamp reads and changes this speed in each frame, so it is set once per flight and must
    // be left alone in between.
    movementActionSpeed = initialSpeed;
    movementActionTarget = target;
    movementActionMaxSpeed = maxSpeed;
}

bool Boss::MovementAction() {
    const Vec2 place = engine::SmoothDamp(Vec2(object->Position()), movementActionTarget, movementActionSpeed, bossSmoothTime,
                                          movementActionMaxSpeed, DeltaTime());
    object->SetPosition(Vec3(place, 0));
    return glm::distance(place, movementActionTarget) <= bossIsThere;
}

Routine Boss::FlyTo(Vec2 target, float maxSpeed) {
    SetupMovementAction({0, 0}, target, maxSpeed);
    while (!MovementAction()) co_await NextFrame();
}

Routine Boss::MoveToStation(Vec2 station, float maxSpeed) {
    SetupMovementAction({0, 0}, station, maxSpeed);
    for (;; co_await NextFrame()) {
        // When a cutscene is skipped, the boss is put on its station, and the check below ends the
        // loop in the same frame.
        if (SkipHandler::IsSkippingActive()) object->SetPosition(Vec3(station, 0));
        MovementAction();
        if (glm::distance(Vec2(object->Position()), station) <= 1) break;
    }
}

void Boss::MoveTheFight(ALTITUDE& to, float seconds, float scrollSpeed, float scrollSeconds) {
    if (Ref wingmen = WingmanManager::Instance(); wingmen->FormationAltitude() != &to) wingmen->ChangeAltitude(&to, seconds, true, true);
    AdjustForNewAltitude(&to, false, false);
    CameraSystem::Instance()->ChangeBackgroundScrollSpeed(scrollSpeed, scrollSeconds);
}

bool Boss::Strafing(SceneObject* movingObject, bool strafeRight, float& currentSpeed, float maxSpeed, float strafingMaxExtend,
                    float strafingHeight, int sinKnots, float sinAmplitude) const {
    const float side = strafeRight ? strafingMaxExtend : -strafingMaxExtend;
    const Vec3 from = movingObject->Position();
    const float x = engine::SmoothDamp(from.x, side, currentSpeed, bossSmoothTime, maxSpeed, DeltaTime());
    // The wave is zero in the middle and at the turning points. With 2 knots and a side of 8, x =
    // 2 gives sin(pi / 2) = 1, a full amplitude up, and x = 6 a full amplitude down. The test of
    // `side` avoids a division by zero.
    if (sinKnots > 0 && side != 0) strafingHeight += std::sin(float(sinKnots) * engine::Pi * from.x / side) * sinAmplitude;
    // The height changes no faster than the present sideways speed.
    movingObject->SetPosition({x, engine::MoveTowards(from.y, strafingHeight, std::abs(currentSpeed) * DeltaTime()), 0});
    // Returns the direction for the next call: the same one on the way, the opposite one on
    // arrival.
    return strafeRight != (std::abs(x - side) <= bossIsThere);
}

void Boss::RotateTowards(SceneObject* toRotate, const SceneObject* rotationTarget, float rotationSpeed, float deltaTime) {
    if (!toRotate || !rotationTarget) return;
    const float angle = GetRotationAngle(Vec2(rotationTarget->Position() - toRotate->Position()), Vec2(toRotate->Up()), 180);
    // The angle leads from the goal to where the object points, hence the minus. With 50 degrees
    // to go, 90 a second and a frame of 0.1 seconds, it turns by 9.
    toRotate->SetAngles(toRotate->Angles() - Vec3(0, 0, engine::MoveTowards(0.0f, angle, rotationSpeed * deltaTime)));
}

float Boss::GetRotationAngle(Vec2 fromDirection, Vec2 toDirection, float maxClampedAngle) {
    // Limits the size before it adds the sign, so the limit holds in both directions.
    return std::min(VaskMath::Angle(fromDirection, toDirection), maxClampedAngle) * VaskMath::Sign(VaskMath::CrossZ(fromDirection, toDirection));
}

Routine Boss::TiltToAltitude(Ref<VaskModularUnit> unit, ALTITUDE* newAltitude) {
    const float scaleChange = ALTITUDE::GetScaleFactorForAltitudeChange(unit->altitude, newAltitude);
    unit->altitude = newAltitude;
    unit->motionHandler->layerchangeYModifierTarget = 0;
    float scale = 1;
    Vec3 tilt(0);
    for (Tween change(*unit->timeRef, 1.5f); change; co_await change.Next()) {
        if (!unit) co_return;
        SceneObject& object = *unit->object;
        const float next = engine::Lerp(1.0f, scaleChange, change.Part());
        // Multiplies by the ratio to the last step, so that other scaling is kept. From 1.5 to 2,
        // the factor is 2 / 1.5, and all steps so far multiply to `next`.
        object.SetLocalScale(object.LocalScale() * (next / std::exchange(scale, next)));

        // Rises from 0 to 1 in the first half of the change and falls back to 0 in the second.
        const float lean = glm::smoothstep(0.0f, 1.0f, engine::PingPong(change.Part() * 2, 1));
        object.SetLocalAngles(object.LocalAngles() - tilt);
        const MotionHandler& motion = *unit->motionHandler;
        tilt = motion.ClampRotationToMaxTilt({motion.GetCurrentMaxTilt().x * (scaleChange > 1 ? lean : -lean), 0, 0});
        object.SetLocalAngles(object.LocalAngles() + tilt);
    }
    if (!unit) co_return;
    unit->object->SetLocalAngles(unit->object->LocalAngles() - tilt);
    unit->motionHandler->layerchangeYModifierTarget = 1;
}

// ---- parts

namespace {

/// Plays a sound until the part stops moving, even if its routine is cut off.
class PartSound {
public:
    PartSound(Boss::Sound label, SceneObject* part) {
        if (label) sound = Sounds::Play(*label, {.source = part, .alwaysHearable = true});
    }
    PartSound(const PartSound&) = delete;
    ~PartSound() { sound.StopNow(); }

private:
    HeldSound sound;
};

} // namespace

Routine Boss::MovePart(Ref<SceneObject> toMove, Vec3 direction, float duration, float distance, Sound sound) {
    const PartSound heard(sound, toMove.Get());
    float elapsed = 0, moved = 0;
    while (toMove) {
        elapsed += DeltaTime();
        // The last step lands exactly on `distance`, even after a long frame. A duration of 0
        // moves the part at once, without dividing.
        const float next = elapsed < duration ? distance * elapsed / duration : distance;
        toMove->SetLocalPosition(toMove->LocalPosition() + direction * (next - std::exchange(moved, next)));
        if (elapsed >= duration) break;
        co_await NextFrame();
    }
}

Routine Boss::MovePart(Ref<SceneObject> toMove, Vec3 direction, float duration, float distance, float overshoot, Sound sound) {
    const PartSound heard(sound, toMove.Get());
    // The whole way is the distance plus twice the overshoot. With 8, 1 and 5 seconds, this gives
    // 5 / 10 = 0.5: 9 units out in 4.5 seconds and 1 unit back in 0.5, both at 2 a second.
    const float back = overshoot == 0 ? 0 : duration / (distance / overshoot + 2);      // seconds of the way back, at the same speed
    co_await MovePart(toMove, direction, duration - back, distance + overshoot);
    co_await MovePart(toMove, direction, back, -overshoot);
}

Routine Boss::MovePart(Ref<SceneObject> toMove, Ref<SceneObject> target, float duration, Sound sound) {
    const PartSound heard(sound, toMove.Get());
    const Vec3 start = toMove->Position();
    // Unlike the version with a fixed goal, this one reads the target's position in every frame
    // and so follows a moving target.
    for (Tween move(*timeRef, duration); move && toMove && target; co_await move.Next())
        toMove->SetPosition(engine::Lerp(start, target->Position(), move.Part()));
}

Routine Boss::MovePart(Ref<SceneObject> toMove, Vec3 target, float duration, Sound sound) {
    const PartSound heard(sound, toMove.Get());
    const Vec3 start = toMove->Position();
    for (Tween move(*timeRef, duration); move && toMove; co_await move.Next()) toMove->SetPosition(engine::Lerp(start, target, move.Part()));
}

Routine Boss::RemovePart(Ref<SceneObject> toMove, Vec3 target, float duration) {
    co_await MovePart(toMove, target, duration);
    if (toMove) toMove->SetActive(false);
}

float Boss::GlowPulse(float progress, int pulses) {
    // Starts at 0 and ends at 1. With 2 pulses, it peaks at progress 0.2, 0.6 and 1 and is back at
    // 0 at 0.4 and 0.8.
    return std::sin(((float(pulses) + 0.5f) * engine::Clamp01(progress) - 0.25f) * 2 * engine::Pi) * 0.5f + 0.5f;
}

// ---- the boss's death

Routine Boss::NextPlayedFrame() {
    do co_await NextFrame();
    while (VaskTime::isPaused);
}

Routine Boss::DeathRoutine(Ref<SceneObject> falling, Crash crash) {
    constexpr float approachSpeed = 4;
    const auto shiver = [&] { falling->SetPosition(falling->Position() + Vec3(engine::Random::Play().InsideDisc() * crash.shiverStrength, 0)); };
    co_await WaitOn(*timeRef, 2);

    Vec2 velocity(0);
    while (glm::distance(Vec2(falling->Position()), crash.deathStartPosition) > bossIsThere) {
        const Vec2 place = engine::SmoothDamp(Vec2(falling->Position()), crash.deathStartPosition, velocity, bossSmoothTime, approachSpeed, DeltaTime());
        falling->SetPosition(Vec3(place, 0));
        co_await NextPlayedFrame();
    }
    for (float time = 0; time < 1; time += DeltaTime()) {
        shiver();
        co_await NextPlayedFrame();
    }
    if (crash.deathEffects) crash.deathEffects->Activate();

    float speed = 0, scale = 1;
    // A plain explosion skips the fall. The time grows before it is used, so `part` reaches 1 or
    // slightly more in the last step.
    for (float time = 0; crash.deathType != DeathType::EXPLOSION && time < crash.timeTillExplosion;) {
        time += DeltaTime();
        const float part = time / crash.timeTillExplosion, next = engine::Lerp(1.0f, crash.finalScaleModFactor, part);
        falling->SetLocalScale(falling->LocalScale() * (next / std::exchange(scale, next)));
        Fall(*falling, crash, part, speed);
        shiver();
        // Done once, in the second half of the fall. `crash` is the routine's own copy, so its
        // field can serve as the flag.
        if (part > 0.5f && std::exchange(crash.changeLayer, false))
            LayerManager::SetSortingLayer(this, SortingLayers::ALTITUDE_LOW, RelativeSorting::BOTTOM, true);
        co_await NextPlayedFrame();
    }
    Sounds::PlayAt(SoundFxLabel::BossExplosion, object->Position(), {.alwaysHearable = true});
    deathThroesFinished = true;
}

void Boss::Fall(SceneObject& falling, const Crash& crash, float part, float& speed) const {
    constexpr float degreesPerUnit = 36;
    Vec3 angles = falling.LocalAngles();
    if (crash.deathType == DeathType::ROTATING) {
        speed = engine::Lerp(speed, crash.finalCrashingSpeed, part * part);
        angles.z += DeltaTime() * speed;
    } else {
        const bool circles = crash.deathType == DeathType::CIRCLING;
        // When circling, the speed grows evenly from 0; otherwise each step builds on the speed of
        // the last one.
        speed = engine::Lerp(circles ? 0 : speed, crash.finalCrashingSpeed, part);
        falling.SetPosition(falling.Position() + falling.Up() * (DeltaTime() * speed));
        // Turning and moving both grow with the speed, so the circle keeps its size: a full turn
        // takes 10 units of the way.
        if (circles) angles.z += DeltaTime() * speed * degreesPerUnit;
        else angles.x = engine::LerpAngle(angles.x, -bossData->maxTilt, part);
    }
    falling.SetLocalAngles(angles);
}

} // namespace Vask
