/*
 * Holds an input layer open from the start of the notice's fade-in to the end of its fade-out,
 * while Tick waits for the button or touch that closes it.
 */
#include "frontend/widgets/ConfirmPopup.h"

#include "engine/input/Input.h"
#include "engine/object/Fields.h"
#include "frontend/widgets/CanvasManager.h"
#include "frontend/widgets/MenuInput.h"

namespace Vask {

FIELDS(ConfirmPopup, MenuElement, disableTouchOut)

bool ConfirmPopup::FadeIn(bool skipDelay, bool skipShownCheck, float duration) {
    // If no fade starts, the layer is left as it is.
    if (!MenuElement::FadeIn(skipDelay, skipShownCheck, duration)) return false;
    layer.Open();
    OnTransitionOutEnd.AddUnique(this, &ConfirmPopup::UnblockInput);
    return true;
}

void ConfirmPopup::UnblockInput() {
    OnTransitionOutEnd.Remove(this, &ConfirmPopup::UnblockInput);
    layer.Close();
}

void ConfirmPopup::Tick() {
    MenuElement::Tick();
    if (!IsInitialized() || !IsShown() || MenuStack::IsBlocked(this)) return;
    if (MenuInput::ButtonDown(m_GamePadButton, true) || (!disableTouchOut && engine::Input::AnyFingerWentDown())) FadeOut();
}

} // namespace Vask
