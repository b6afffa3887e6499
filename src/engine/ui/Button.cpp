/*
 * Turns clicks and submits into actions of buttons and switches. Events go to Selectable first,
 * then Button runs its calls and raises onClick, while Toggle flips its value, fades its mark and
 * reports the change in the same order.
 */
#include "engine/ui/Button.h"

#include "engine/ui/Graphic.h"
#include "engine/ui/PrivateFields.h"

namespace engine {

FIELDS(Button, Selectable, calls)
METHODS(Button, Click)
FIELDS(Toggle, Selectable, mark, calls)
PRIVATE_FIELDS(Toggle, value)
METHODS(Toggle, SetValue)

bool Button::Handles(PointerEventKind kind) const {
    return kind == PointerEventKind::Click || kind == PointerEventKind::Submit || Selectable::Handles(kind);
}

void Button::OnPointer(const PointerEvent& event) {
    Selectable::OnPointer(event);
    if (event.kind == PointerEventKind::Click || event.kind == PointerEventKind::Submit) Click();
}

void Button::Click() {
    if (!IsInteractable()) return;
    RunAll(calls);
    onClick();
}

bool Toggle::Handles(PointerEventKind kind) const {
    return kind == PointerEventKind::Click || kind == PointerEventKind::Submit || Selectable::Handles(kind);
}

void Toggle::OnPointer(const PointerEvent& event) {
    Selectable::OnPointer(event);
    const bool isClick = event.kind == PointerEventKind::Click || event.kind == PointerEventKind::Submit;
    // Interactability is checked here and not in SetValue, so code can still switch a toggle that
    // the player cannot.
    if (isClick && IsInteractable()) SetValue(!value);
}

void Toggle::OnActivated() {
    Selectable::OnActivated();
    // Zero seconds: the mark shows the current value at once.
    ShowMark(0);
}

void Toggle::SetValue(bool newValue) {
    // Setting the present value reports nothing, so a listener may set it again without an endless
    // round.
    if (value == newValue) return;
    value = newValue;
    ShowMark(colors.fade);
    RunAll(calls);
    onValueChanged(value);
}

void Toggle::ShowMark(float seconds) {
    if (mark) mark->CrossFadeAlpha(value ? 1.0f : 0.0f, seconds, true);
}

} // namespace engine
