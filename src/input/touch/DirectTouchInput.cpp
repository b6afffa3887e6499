/*
 * Turns the position of one finger into a target in the world. OnPointer picks the finger and
 * records where it is, TakeHold fixes its distance from the aircraft in relative mode, and Input
 * adds the two and converts the sum through the game camera. A finger can be tracked in `inputID`
 * before `hasHold` lets it steer.
 */
#include "input/touch/DirectTouchInput.h"

#include "engine/draw/Camera.h"
#include "engine/object/Fields.h"
#include "engine/ui/Image.h"
#include "hud/HUDManager.h"
#include "world/camera/CameraSystem.h"

namespace Vask {

FIELDS(DirectTouchInput, Component, InteractionArea)

using engine::PointerEventKind;

void DirectTouchInput::Initialize(SceneObject* newPlayerTransform) {
    // An aircraft set by Follow also makes this return early.
    if (playerTransform) return;
    playerTransform = newPlayerTransform;
    Deactivate();
}

void DirectTouchInput::Activate(bool relative) {
    useRelativePositioning = relative;
    ToggleActivity(true);
}

void DirectTouchInput::ToggleActivity(bool newActive) {
    active = newActive;
    InteractionArea->isRayTarget = newActive;
    // A finger that stays on the screen is picked up again with its next drag.
    inputID = none;
}

Vec2 DirectTouchInput::Input() const {
    if (!IsTouched()) return Vec2(0);
    return Vec2(CameraSystem::Instance()->gameCamera->ScreenToWorld(Vec3(fingerPosition + relativePositionOffset, 0)));
}

bool DirectTouchInput::Handles(PointerEventKind kind) const {
    return kind == PointerEventKind::Down || kind == PointerEventKind::Drag || kind == PointerEventKind::Up || kind == PointerEventKind::Enter;
}

void DirectTouchInput::OnPointer(const engine::PointerEvent& event) {
    if (event.kind == PointerEventKind::Enter) return HUDManager::TakeFingerOfBox(event);
    if (event.kind == PointerEventKind::Up) {
        if (event.pointerId == inputID) inputID = none;
        return;
    }
    if (!active || (inputID != none && event.pointerId != inputID)) return;
    // Asked only for a new finger, so one that is tracked already is not held up.
    if (inputID == none && HUDManager::WaitsForButton(event)) return;
    fingerPosition = event.position;
    // Only a new finger gets past this line. Resetting the offset on every drag would make the
    // aircraft jump to the finger.
    if (std::exchange(inputID, event.pointerId) != none) return;
    relativePositionOffset = Vec2(0);
    hasHold = !useRelativePositioning;
}

void DirectTouchInput::TakeHold() {
    // `hasHold` is set only if there is a finger, so the offset is taken once for each finger.
    if (inputID == none || std::exchange(hasHold, true) || !playerTransform) return;
    // With the finger at (100, 200) and the aircraft at (130, 260), the offset is (30, 60). Moving
    // the finger to (150, 200) then steers to (180, 260).
    relativePositionOffset = Vec2(CameraSystem::Instance()->gameCamera->WorldToScreen(playerTransform->Position())) - fingerPosition;
}

} // namespace Vask
