/*
 * Turns a finger into a deflection of the stick, and moves and fades the images to match.
 * OnPointer assigns one finger to `inputID` and passes its position to FollowFinger. UpdateMe
 * calls FollowFinger as well, so a finger that rests without sending events can still take hold
 * once steering is allowed. LetGo ends the hold but keeps the finger, while ForgetFinger drops
 * both. Initialize has to come before either way of activating the joystick.
 */
#include "input/touch/VirtualJoystick.h"

#include "core/VaskMath.h"
#include "engine/object/Fields.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "flow/game/GameController.h"
#include "hud/HUDManager.h"
#include "story/cutscenes/CinematicBarsController.h"

#include <algorithm>

namespace Vask {

FIELDS(VirtualJoystick, Component, InteractionArea, MyRectTransform, Joystick, VisualRepresentation, StickDeltaAngle,
       FadingDuration, scaleFactorBig, UseSteepAcceleration, InputAccelerationFactor)

using engine::PointerEventKind;

void VirtualJoystick::Initialize() {
    if (std::exchange(isInitialized, true)) return;
    // Taken before any enlargement, so that later activations start from this scale and the big
    // factor does not add up.
    defaultSize = MyRectTransform->object->LocalScale();
    DeactivateJoystick(true);
}

void VirtualJoystick::ActivateAutoRepositionJoystick(bool bigJoystick) {
    isFixed = false;
    InteractionArea->SetActive(true);
    MyRectTransform->object->SetLocalScale(defaultSize * (bigJoystick ? scaleFactorBig : 1));
    ForgetFinger();
    SetVisibility(0);
}

void VirtualJoystick::ActivateNormalJoystick(bool instant) {
    if (!isInitialized) return;
    isFixed = true;
    InteractionArea->SetActive(true);
    ForgetFinger();
    // Otherwise UpdateMe fades it in. Until it is at least slightly visible, LandsOnBase refuses
    // fingers.
    if (instant) SetVisibility(1);
}

void VirtualJoystick::ToggleInteractability(bool interactionAllowed) {
    // When interaction is forbidden, a fixed joystick vanishes at once, while the other kind fades
    // out.
    if (interactionAllowed) InteractionArea->SetActive(true);
    else DeactivateJoystick(isFixed);
}

void VirtualJoystick::DeactivateJoystick(bool instant) {
    InteractionArea->SetActive(false);
    ForgetFinger();
    if (instant) SetVisibility(0);
}

void VirtualJoystick::UpdateMe(float deltaTime) {
    // A waiting finger alone does not make a joystick appear; it has to take hold first.
    const float target = IsTouched() || (isFixed && InteractionArea->IsActiveSelf()) ? 1 : 0;
    // With a duration of 0.333 and frames of 0.0333 seconds, each step is 0.1, so a full fade
    // takes about ten frames. A duration of 0 must not reach the division.
    if (visibility != target) SetVisibility(FadingDuration > 0 ? VaskMath::MoveTowards(visibility, target, deltaTime / FadingDuration) : target);
    if (inputID != none) FollowFinger();
}

void VirtualJoystick::SetVisibility(float newVisibility) {
    visibility = newVisibility;
    for (const auto& image : VisualRepresentation) image->color.a = visibility;
}

// ---- the finger

bool VirtualJoystick::IsBlocked() {
    Ref game = GameController::Instance();
    Ref bars = CinematicBarsController::OfLevel();
    // A missing game counts as blocked. TakeHold relies on this, as it uses the game without
    // checking it.
    return !game || game->currentGameState() == GameState::PAUSED || (bars && bars->CurrentlyCovering());
}

bool VirtualJoystick::Handles(PointerEventKind kind) const {
    return kind == PointerEventKind::Down || kind == PointerEventKind::Drag || kind == PointerEventKind::Up || kind == PointerEventKind::Enter;
}

void VirtualJoystick::OnPointer(const engine::PointerEvent& event) {
    if (event.kind == PointerEventKind::Enter) return HUDManager::TakeFingerOfBox(event);
    if (inputID == none && HUDManager::WaitsForButton(event)) return;
    // LandsOnBase comes last because it changes `grip`: a second finger must not disturb the grip
    // of the first.
    const bool isTaken = event.kind == PointerEventKind::Down && inputID == none && (!isFixed || LandsOnBase(event.position));
    if (isTaken) inputID = event.pointerId;
    if (event.pointerId != inputID) return;
    finger = event.position;
    // Needs the new `finger`, and must precede FollowFinger, so that a movable joystick starts
    // undeflected.
    if (isTaken) ComeToFinger();
    if (event.kind == PointerEventKind::Up) ForgetFinger();
    else FollowFinger();
}

// Returns whether the finger lands on the joystick. Remembers where it lands on the knob, so that the knob does not jump.
bool VirtualJoystick::LandsOnBase(Vec2 place) {
    const std::optional<Vec2> local = MyRectTransform->ScreenToLocal(place);
    // On a base 200 wide with a knob 80 wide, a finger 30 from the middle grips the knob, one at
    // 70 is accepted without a grip, and one at 110 is refused.
    if (!IsVisible() || !local || glm::length(*local) > MyRectTransform->Size().x / 2) return false;
    if (glm::length(*local) <= Joystick->Size().x / 2) grip = *local;
    return true;
}

void VirtualJoystick::FollowFinger() {
    // The finger stays assigned and can take hold again after the block, but its grip is lost.
    if (IsBlocked()) return LetGo();
    // TakeHold is not asked again during a hold, so a later change of its conditions does not end
    // the hold.
    isHeld = isHeld || TakeHold();
    if (isHeld) Deflect();
}

bool VirtualJoystick::TakeHold() {
    Ref game = GameController::Instance();
    if (game->currentGameState() != GameState::GAMEPLAY || !game->IsPlayerMotionEnabled()) return false;
    // If nothing was visible while the finger waited, the base comes to where the finger is now,
    // not to where it landed.
    if (!IsVisible()) ComeToFinger();
    return true;
}

// Moves the joystick to the finger, even while it still fades out elsewhere, so that a quick thumb steers at once.
void VirtualJoystick::ComeToFinger() {
    if (isFixed) return;
    SceneObject* base = MyRectTransform->object;
    base->SetPosition(Vec3(MyRectTransform->Canvas()->ScreenToWorld(finger), base->Position().z));
}

void VirtualJoystick::Deflect() {
    std::optional<Vec2> place = MyRectTransform->ScreenToLocal(finger);
    if (!place) return;
    *place -= grip;
    const Vec2 reach = MyRectTransform->Size() * 0.5f;
    Vec2 wanted = *place / reach * InputAccelerationFactor;
    // Squares each axis but keeps its sign.
    if (UseSteepAcceleration) wanted *= glm::abs(wanted);
    // Shortens only what is longer than 1. With a base 200 wide and a factor of 1, a finger 50 to
    // the right gives 0.5, or 0.25 if steep; at 150 both ways give 1.
    deviation = wanted / std::max(glm::length(wanted), 1.0f);

    // The knob stays on its base.
    const float furthest = 0.8f * reach.x;
    // On the same base the limit is 80, so a finger at 150 leaves the knob at 80, although the
    // deflection is 1.
    Joystick->SetAnchoredPosition(*place / std::max(glm::length(*place) / furthest, 1.0f));
    // At 45 degrees, a full push to the right turns the knob by 45 about y, and a full push up by
    // -45 about x.
    Joystick->object->SetLocalAngles(Vec3(-deviation.y, deviation.x, 0) * StickDeltaAngle);
}

void VirtualJoystick::LetGo() {
    isHeld = false;
    deviation = grip = Vec2(0);
    Joystick->SetAnchoredPosition(Vec2(0));
    Joystick->object->SetLocalAngles(Vec3(0));
}

void VirtualJoystick::ForgetFinger() {
    inputID = none;
    LetGo();
}

} // namespace Vask
