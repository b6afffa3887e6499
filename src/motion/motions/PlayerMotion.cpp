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
    const Vec2 steered = FreeSteering();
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
    // How far wingmen may be beyond the edge of the screen, in units at the highest altitude.
    constexpr float overhang = -GameConstants::Player::DISTANCE_TO_BORDER;
    Ref camera = CameraSystem::Instance();
    if (!camera) return {newPosition, Vec3(0)};
    const auto& colliders = aircraft->colliderHandler->Colliders;
    const Vec2 radius(colliders.empty() ? aircraft->radius() : colliders.front()->currentMainColliderRadius);
    Vec2 lowRoom = radius, highRoom = radius;
    Ref wingmen = WingmanManager::Instance();
    if (wingmen && wingmen->leader == aircraft) {
        const Vec4 formation = wingmen->formationSize();
        const float margin = overhang * AltitudeScale();
        lowRoom -= Vec2(formation.z, formation.w) + margin;
        highRoom.x += formation.x - margin;
    }
    // During a change of altitude the squad gets room for its current size, otherwise it would jump.
    const float size = wingmen ? wingmen->SizeOnTheWay() : 1;
    const Vec3 low = camera->gameCameraBounds.Min() + Vec3(lowRoom * size, 0), high = camera->gameCameraBounds.Max() - Vec3(highRoom * size, 0);
    return engine::Bounds::FromMinMax(low, high);
}

// Moves the aircraft by `way`, but not out of the playfield: at an edge, it slides along the edge. If the playfield has shrunk,
// an aircraft outside comes back at its own speed. While the camera changes its altitude, the aircraft comes back faster, even
// in slow motion, so that it is soon in sight.
void PlayerMotion::MoveWithin(Vec2 way, float step) {
    if (!aircraft->IsFreeTo(Freedom::STEER)) return;
    const engine::Bounds field = Playfield();
    const auto inside = [&](Vec2 place) { return Vec2(field.ClosestPoint(Vec3(place, field.center.z))); };
    const Vec2 here(newPosition), wanted = here + way;
    Vec2 reached = wanted;
    if (!field.Contains2D(wanted)) {
        Ref camera = CameraSystem::Instance();
        const float time = camera && camera->IsChangingAltitude() ? 3 * VaskTime::cameraTimeInfo.deltaTime : step;
        reached = engine::MoveTowards(here, inside(here), aircraft->motionHandler->GetSpeed() * time) + inside(wanted) - inside(here);
    }
    newPosition = Vec3(reached, newPosition.z);
}

// ---- dashes

static constexpr float dashLength = GameConstants::PilotSkills::DASH_DISTANCE;      // units at the highest altitude

// Returns the distance to the edge of the field that lies ahead along this axis.
static float RoomAhead(const engine::Bounds& field, Vec2 place, Vec2 way, int axis) {
    return field.extents[axis] - (place[axis] - field.center[axis]) * VaskMath::Sign(way[axis]);
}

// Returns the player's steering, without any part that leads into an edge which the aircraft has reached. A finger that rests
// beyond the edge steers there all the time, although the aircraft cannot follow.
Vec2 PlayerMotion::FreeSteering() const {
    constexpr float leastRoom = 0.3f;
    const engine::Bounds field = Playfield();
    Vec2 steered = currentInput - currentInputModifier;
    for (int axis : {0, 1})
        if (RoomAhead(field, newPosition, steered, axis) < leastRoom) steered[axis] = 0;
    return steered;
}

// Returns the direction of a dash: where the player steers. If the player does not steer, because the mouse is on the dash button
// or the finger rests on the squad, it is the last direction that was steered, but mirrored at an edge that is near.
Vec2 PlayerMotion::DashWay() const {
    const Vec2 steered = FreeSteering();
    if (glm::length(steered) > 0.1f) return steered;
    const engine::Bounds field = Playfield();
    // With less room than this to an edge ahead, the dash leads away from that edge. So a leader at the bottom of the screen
    // dashes up, and not down onto the wingman behind.
    const float leastRoom = dashLength * AltitudeScale() / 3;
    Vec2 way = lastWay;
    for (int axis : {0, 1})
        if (RoomAhead(field, newPosition, way, axis) < leastRoom) way[axis] = -way[axis];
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
