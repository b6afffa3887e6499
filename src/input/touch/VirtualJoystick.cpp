#include "input/touch/VirtualJoystick.h"

#include "core/VaskMath.h"
#include "engine/object/Fields.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "flow/game/GameController.h"
#include "story/cutscenes/CinematicBarsController.h"
#include "world/screen/ScreenEffects.h"

#include <algorithm>

namespace Vask {

FIELDS(VirtualJoystick, Component, InteractionArea, MyRectTransform, Joystick, VisualRepresentation, StickDeltaAngle,
       FadingDuration, scaleFactorBig, UseSteepAcceleration, InputAccelerationFactor)

using engine::PointerEventKind;

void VirtualJoystick::Initialize() {
    if (std::exchange(isInitialized, true)) return;
    defaultSize = MyRectTransform->object->LocalScale();
    DeactivateJoystick(true);
}

void VirtualJoystick::ActivateAutoRepositionJoystick(bool bigJoystick) {
    isFixed = false;
    InteractionArea->SetActive(true);
    MyRectTransform->object->SetLocalScale(defaultSize * (bigJoystick ? scaleFactorBig : 1));
    Release();
    SetVisibility(0);
}

void VirtualJoystick::ActivateNormalJoystick(bool instant) {
    if (!isInitialized) return;
    isFixed = true;
    InteractionArea->SetActive(true);
    Release();
    if (instant) SetVisibility(1);
}

void VirtualJoystick::ToggleInteractability(bool interactionAllowed) {
    if (interactionAllowed) InteractionArea->SetActive(true);
    else DeactivateJoystick(isFixed);
}

void VirtualJoystick::DeactivateJoystick(bool instant) {
    InteractionArea->SetActive(false);
    Release();
    if (instant) SetVisibility(0);
}

void VirtualJoystick::UpdateMe(float deltaTime) {
    const float target = IsTouched() || (isFixed && InteractionArea->IsActiveSelf()) ? 1 : 0;
    if (visibility == target) return;
    SetVisibility(FadingDuration > 0 ? VaskMath::MoveTowards(visibility, target, deltaTime / FadingDuration) : target);
}

void VirtualJoystick::SetVisibility(float newVisibility) {
    visibility = newVisibility;
    for (const auto& image : VisualRepresentation) image->color.a = visibility;
}

// ---- the finger

bool VirtualJoystick::IsBlocked() {
    Ref game = GameController::Instance();
    Ref effects = ScreenEffects::Instance();
    return !game || game->currentGameState() == GameState::PAUSED ||
           (effects && effects->cinematicBars && effects->cinematicBars->CurrentlyCovering());
}

bool VirtualJoystick::Handles(PointerEventKind kind) const {
    return kind == PointerEventKind::Down || kind == PointerEventKind::Drag || kind == PointerEventKind::Up;
}

void VirtualJoystick::OnPointer(const engine::PointerEvent& event) {
    const bool isOurs = IsTouched() && event.pointerId == inputID;
    if (IsBlocked() || (isOurs && event.kind == PointerEventKind::Up)) Release();
    else if (event.kind == PointerEventKind::Down) Grab(event);
    else if (isOurs) Deflect(event);
}

void VirtualJoystick::Grab(const engine::PointerEvent& event) {
    Ref game = GameController::Instance();
    if (IsTouched() || game->currentGameState() != GameState::GAMEPLAY || !game->IsPlayerMotionEnabled()) return;
    if (!(isFixed ? TakeHold(event.position) : MoveBelow(event.position))) return;
    inputID = event.pointerId;
    Deflect(event);
}

// Not while it still fades out from under the last finger.
bool VirtualJoystick::MoveBelow(Vec2 finger) {
    if (IsVisible()) return false;
    SceneObject* base = MyRectTransform->object;
    base->SetPosition(Vec3(MyRectTransform->Canvas()->ScreenToWorld(finger), base->Position().z));
    return true;
}

// The knob does not jump below a finger that lands on it.
bool VirtualJoystick::TakeHold(Vec2 finger) {
    const std::optional<Vec2> place = MyRectTransform->ScreenToLocal(finger);
    if (!IsVisible() || !place || glm::length(*place) > MyRectTransform->Size().x / 2) return false;
    if (glm::length(*place) <= Joystick->Size().x / 2) grip = *place;
    return true;
}

void VirtualJoystick::Deflect(const engine::PointerEvent& event) {
    std::optional<Vec2> finger = MyRectTransform->ScreenToLocal(event.position);
    if (!finger) return;
    *finger -= grip;
    const Vec2 reach = MyRectTransform->Size() * 0.5f;
    Vec2 wanted = *finger / reach * InputAccelerationFactor;
    if (UseSteepAcceleration) wanted *= glm::abs(wanted);
    deviation = wanted / std::max(glm::length(wanted), 1.0f);

    // The knob stays on its base.
    const float furthest = 0.8f * reach.x;
    Joystick->SetAnchoredPosition(*finger / std::max(glm::length(*finger) / furthest, 1.0f));
    Joystick->object->SetLocalAngles(Vec3(-deviation.y, deviation.x, 0) * StickDeltaAngle);
}

void VirtualJoystick::Release() {
    inputID = none;
    deviation = grip = Vec2(0);
    Joystick->SetAnchoredPosition(Vec2(0));
    Joystick->object->SetLocalAngles(Vec3(0));
}

} // namespace Vask
