#include "motion/motions/PlayerMotion.h"

#include "core/VaskMath.h"
#include "core/constants/PilotSkills.h"
#include "core/constants/Player.h"
#include "core/time/VaskTime.h"
#include "flow/game/GameController.h"
#include "input/PlayerInput.h"
#include "input/PlayerInputManager.h"
#include "motion/MotionHandler.h"
#include "motion/MotionSettings.h"
#include "skills/pilot/PilotSystem.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/CameraSystem.h"

namespace Vask {

PlayerMotion::PlayerMotion(Aircraft* aircraft, std::shared_ptr<PlayerInput> input)
    : inputMethod(std::move(input)), aircraft(aircraft) {
    returnsGlobalPosition = true;
    Reset();
}

void PlayerMotion::Reset() {
    currentInput = lastInput = Vec2(0);
    noInput = true;
    currentSpeed = 0;
    newPosition = aircraft->object->Position();
}

void PlayerMotion::ApplyInputModifier(Vec2 modifier) {
    inputModifier += modifier;
    wasPushed = true;
}

float PlayerMotion::AltitudeScale() const { return aircraft->altitude ? float(aircraft->altitude->scaleFactor) : 1; }

void PlayerMotion::UpdateBaseMotion() {
    const float step = aircraft->timeRef->deltaTime;
    newPosition = aircraft->object->Position();
    Ref pilots = PilotSystem::Instance();
    if (inputMethod->DashCheck() && dashDistance <= 0 && pilots)
        pilots->DashAttempt(inputMethod.get(), DashWay());
    if (dashDistance > 0) Dash(step);
    else Steer(step);
}

// ---- steering

void PlayerMotion::Steer(float step) {
    Ref game = GameController::Instance();
    if (!game || !game->motionSettings || !game->inputManager) return;
    currentInput = game->inputManager->GetInput(aircraft.Get()) * inversion;
    ReadInput(*game->motionSettings);
    const Vec2 steered = currentInput - currentInputModifier;
    if (glm::length(steered) > 0.5f) lastWay = steered;
    Accelerate(*game->motionSettings, step);
    MoveWithin(currentInput * (currentSpeed * step), step);
    lastInput = currentInput;
}

void PlayerMotion::ReadInput(const MotionSettings& settings) {
    constexpr float softness = 0.55f;
    noInput = false;
    if (inputMethod->currentInputType == PlayerInputType::NONE) {
        noInput = std::exchange(wasPushed, false);
        currentInput = lastInput * missingInputFactor;
    }
    missingInputFactor = settings.For(inputMethod->currentInputType).MissingInputFactor;
    currentInputModifier = engine::Lerp(currentInputModifier, std::exchange(inputModifier, Vec2(0)), softness);
    currentInput += currentInputModifier;
    currentInput = {VaskMath::Clamp(currentInput.x, -1.0f, 1.0f), VaskMath::Clamp(currentInput.y, -1.0f, 1.0f)};
}

void PlayerMotion::Accelerate(const MotionSettings& settings, float step) {
    const MotionSettings::MotionValues& values = settings.For(inputMethod->currentInputType);
    const PlayerInputManager& steering = *GameController::Instance()->inputManager;
    const float strength = glm::length(currentInput) * steering.VirtualJoystickSensitivity;
    const float speedFactor = values.SpeedCurve.Evaluate(strength);
    const auto* wingman = dynamic_cast<const Wingman*>(aircraft.Get());
    const bool changesAltitude = wingman && wingman->PerformingLayerChange;

    const float acceleration = changesAltitude ? AltitudeScale() : values.AccelerationCurve.Evaluate(strength) * values.BaseAcceleration;
    const float drag = VaskMath::Angle(currentInput, lastInput) / 180 * values.AngleDrag;
    const bool followsFinger = steering.InputStyle() == InputStyles::DIRECT || steering.InputStyle() == InputStyles::RELATIVE;
    const float agility = followsFinger ? 2 : 1.5f;
    const float topSpeed = (changesAltitude ? 0.1f : speedFactor) * speedFactor * values.MaxSpeedModifier *
                           aircraft->motionHandler->GetSpeed() * agility;
    currentSpeed = std::min(currentSpeed + step * (acceleration * agility - drag), topSpeed);
    if (noInput) currentSpeed = std::max(currentSpeed - step * values.Deacceleration, 0.0f);
}

// ---- on the screen

engine::Bounds PlayerMotion::Playfield() const {
    constexpr float overhang = -GameConstants::Player::DISTANCE_TO_BORDER;       // of wingmen, at the highest altitude
    Ref camera = CameraSystem::Instance();
    if (!camera) return {newPosition, Vec3(0)};
    const auto& colliders = aircraft->colliderHandler->Colliders;
    const Vec3 radius(Vec2(colliders.empty() ? aircraft->radius() : colliders.front()->currentMainColliderRadius), 0);
    Vec3 low = camera->gameCameraBounds.Min() + radius, high = camera->gameCameraBounds.Max() - radius;
    Ref wingmen = WingmanManager::Instance();
    if (wingmen && wingmen->leader == aircraft) {
        const Vec4 formation = wingmen->formationSize();
        const float margin = overhang * AltitudeScale();
        low.x -= formation.z + margin;
        low.y -= formation.w + margin;
        high.x -= formation.x - margin;
    }
    return engine::Bounds::FromMinMax(low, high);
}

// Who stands outside, because the field has shrunk, comes back at their own speed.
void PlayerMotion::MoveWithin(Vec2 way, float step) {
    if (!aircraft->IsFreeTo(Freedom::STEER)) return;
    const engine::Bounds field = Playfield();
    const Vec2 wanted = Vec2(newPosition) + way;
    if (field.Contains2D(wanted)) {
        newPosition = Vec3(wanted, newPosition.z);
        return;
    }
    const Vec2 target = field.ClosestPoint(Vec3(wanted, field.center.z));
    newPosition = Vec3(engine::MoveTowards(Vec2(newPosition), target, aircraft->motionHandler->GetSpeed() * step), newPosition.z);
}

// ---- dashes

static constexpr float dashLength = GameConstants::PilotSkills::DASH_DISTANCE;      // at the highest altitude

// Who clicks the button with a mouse has let go of the sky for it, and a finger may rest where the squad is by now. They dash on
// as they flew last, and away from an edge.
Vec2 PlayerMotion::DashWay() const {
    const Vec2 steered = currentInput - currentInputModifier;
    if (glm::length(steered) > 0.1f) return steered;
    const engine::Bounds field = Playfield();
    const float leastRoom = dashLength * AltitudeScale() / 4;
    Vec2 way = lastWay;
    for (int axis : {0, 1}) {
        const float room = field.extents[axis] - (newPosition[axis] - field.center[axis]) * VaskMath::Sign(way[axis]);
        if (room < leastRoom) way[axis] = -way[axis];
    }
    return way;
}

void PlayerMotion::MakeDash(float duration) {
    dashDistanceCrossed = 0;
    dashDistance = dashLength * AltitudeScale();
    dashSpeed = dashDistance / duration;
    dashWay = VaskMath::Normalize(DashWay());
    aircraft->healthHandler->OnDeath.AddUnique(this, &PlayerMotion::EndDash);
}

void PlayerMotion::Dash(float step) {
    currentSpeed = dashSpeed;
    const float way = std::min(dashSpeed * step, dashDistance - dashDistanceCrossed);
    dashDistanceCrossed += way;
    Ref camera = CameraSystem::Instance();
    if (dashDistanceCrossed >= dashDistance || (camera && camera->IsChangingAltitude())) EndDash(0);
    MoveWithin(dashWay * way, step);
    currentInputModifier = inputModifier = Vec2(0);
}

void PlayerMotion::EndDash(int) {
    dashDistance = 0;
    aircraft->healthHandler->OnDeath.Remove(this, &PlayerMotion::EndDash);
    if (Ref pilots = PilotSystem::Instance()) pilots->ResetDashSignal(inputMethod.get());
}

} // namespace Vask
