#include "hud/buttons/FireTriggerButton.h"

#include "core/time/VaskTime.h"
#include "engine/object/Fields.h"
#include "engine/ui/Image.h"
#include "engine/ui/Pointer.h"
#include "hud/HUDManager.h"
#include "input/PlayerInput.h"

namespace Vask {

using engine::PointerEventKind;

FIELDS(FireTriggerButton, Component, BaseImage, PressedImage, AutoImage, autoToggleDuration)

void FireTriggerButton::Initialize(PlayerInput* newPlayerInput) {
    if (playerInput) return;
    playerInput = newPlayerInput;
    ShowState();
}

bool FireTriggerButton::isNotReady() const { return !playerInput || VaskTime::isPaused; }

void FireTriggerButton::ShowState() {
    if (BaseImage) BaseImage->SetEnabled(!wasPressed && !autoFireEnabled);
    if (PressedImage) PressedImage->SetEnabled(wasPressed);
    if (AutoImage) AutoImage->SetEnabled(!wasPressed && autoFireEnabled);
}

void FireTriggerButton::ToggleAutoFire(bool newState) {
    autoFireEnabled = newState;
    timer = 0;
    ShowState();
}

void FireTriggerButton::ResetAutoFireDuringCutscene() {
    wasPressed = false;
    ToggleAutoFire(false);
}

bool FireTriggerButton::Handles(PointerEventKind kind) const {
    return kind == PointerEventKind::Down || kind == PointerEventKind::Up || kind == PointerEventKind::Enter;
}

void FireTriggerButton::OnPointer(const engine::PointerEvent& event) {
    if (event.kind == PointerEventKind::Enter) return TakeWaitingFinger(event);
    const bool isDown = event.kind == PointerEventKind::Down;
    if (!playerInput) return;
    const bool wasHeld = std::exchange(wasPressed, isDown);     // set in a pause, too, or the button would stay held after it
    const bool wasNoTap = std::exchange(isNoTap, isDown && VaskTime::isPaused);
    if (isDown) timer = 0;
    if (isNoTap) return;
    if (isDown || !wasHeld || wasNoTap || VaskTime::isPaused) ShowState();
    else ToggleAutoFire(!autoFireEnabled && timer <= autoToggleDuration);
}

// A finger may have touched this place while a cutscene had hidden the button, or while a box or menu covered it, which that
// touch has closed. Such a finger now holds the button, even if it has moved a little since then.
void FireTriggerButton::TakeWaitingFinger(const engine::PointerEvent& event) {
    const bool isHeldElsewhere = engine::Pointer::IsPressing(event.pointerId) && event.pressed != object;
    const SceneObject* wanted = isHeldElsewhere ? HUDManager::ButtonAt(event.pressPosition) : nullptr;
    if (!wanted || !wanted->IsChildOf(*object)) return;
    engine::Pointer::PressAnew(event.pointerId);
    isNoTap = true;
}

void FireTriggerButton::Tick() {
    if (isNotReady()) return;
    playerInput->SetFire(wasPressed || autoFireEnabled);
    if (wasPressed && timer == 0) ShowState();
    if (wasPressed) timer += VaskTime::gameUITimeInfo.deltaTime;
}

} // namespace Vask
