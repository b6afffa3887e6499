/*
 * Turns clicks and key presses into edits of one line of UTF-8 text. A click calls BeginEdit, each
 * Tick then lets Type apply the frame's keys and copies the result to the label, and EndEdit
 * closes the edit. `isEditing` and the typing mode of Input are switched together.
 */
#include "engine/ui/InputField.h"

#include "engine/input/Input.h"
#include "engine/object/Fields.h"
#include "engine/object/SceneObject.h"
#include "engine/text/Utf.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Text.h"

namespace engine {

FIELDS(InputField, Selectable, text, label, takesNumbersOnly, longest)

bool InputField::Handles(PointerEventKind kind) const {
    return kind == PointerEventKind::Click || Selectable::Handles(kind);
}

void InputField::OnPointer(const PointerEvent& event) {
    Selectable::OnPointer(event);
    if (event.kind == PointerEventKind::Click && IsInteractable()) BeginEdit();
}

void InputField::BeginEdit() {
    if (isEditing) return;
    isEditing = true;
    before = text;
    Input::StartTyping();
}

// The event comes last, when the edit is already closed, so a handler may call BeginEdit again. A
// rejected edit restores `before` first, so the comparison finds no change.
void InputField::EndEdit(bool isAccepted) {
    if (!isEditing) return;
    isEditing = false;
    Input::StopTyping();
    if (!isAccepted) text = before;
    if (text != before) onEndEdit(text);
}

void InputField::OnDeactivated() {
    Selectable::OnDeactivated();
    EndEdit(true);
}

void InputField::Tick() {
    if (isEditing) Type();
    if (label) label->text = isEditing ? text + "|" : text;
}

void InputField::Type() {
    // Removes a whole UTF-8 character: for "é" (C3 A9), the loop drops the continuation byte A9,
    // then the last pop_back drops C3.
    if (Input::WentDown(Key::Backspace) && !text.empty()) {
        while (text.size() > 1 && (text.back() & 0xC0) == 0x80) text.pop_back();
        text.pop_back();
    }
    const std::string& typed = Input::TypedText();
    for (std::size_t at = 0; at < typed.size();) {
        const char32_t character = NextCharacter(typed, at);
        const bool isNumeric = (character >= '0' && character <= '9') || character == '.' || character == '-';
        if (character >= ' ' && (isNumeric || !takesNumbersOnly) && int(ToUtf16(text).size()) < longest) AppendCharacter(text, character);
    }
    if (Input::WentDown(Key::Escape)) return EndEdit(false);
    const bool isElsewhere = Input::WentDown(Key::MouseLeft) && !Pointer::IsOver(*object);
    if (isElsewhere || Input::WentDown(Key::Return) || Input::WentDown(Key::KeypadEnter)) EndEdit(true);
}

} // namespace engine
