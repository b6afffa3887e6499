#include "frontend/widgets/ConfirmPopup.h"

#include "engine/input/Input.h"
#include "engine/object/Fields.h"
#include "frontend/widgets/CanvasManager.h"
#include "frontend/widgets/MenuInput.h"

namespace Vask {

FIELDS(ConfirmPopup, MenuElement, disableTouchOut)

bool ConfirmPopup::FadeIn(bool skipDelay, bool skipShownCheck, float duration) {
    if (!MenuElement::FadeIn(skipDelay, skipShownCheck, duration)) return false;
    BlockScreen(true);
    OnTransitionOutEnd.AddUnique(this, &ConfirmPopup::UnblockInput);
    return true;
}

void ConfirmPopup::UnblockInput() {
    OnTransitionOutEnd.Remove(this, &ConfirmPopup::UnblockInput);
    BlockScreen(false);
}

void ConfirmPopup::BlockScreen(bool block) {
    if (m_ParentCanvasManager) m_ParentCanvasManager->SetInputBlocked(block);
}

void ConfirmPopup::Tick() {
    MenuElement::Tick();
    if (!IsInitialized() || !IsShown()) return;
    if (MenuInput::ButtonDown(m_GamePadButton, true) || (!disableTouchOut && engine::Input::AnyFingerWentDown())) FadeOut();
}

} // namespace Vask
