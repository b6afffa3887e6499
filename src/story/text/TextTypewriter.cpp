/*
 * Types texts by rewriting them with a growing visible part and a transparent rest.
 * InitializeTexts must run first: it collects the texts, hides their words and puts them in order.
 * StartTypeWriting then shows the first character, and each Tick either lets time pass or takes
 * one Step, until the index runs past the last text and OnTextWriteFinished is raised.
 */
#include "story/text/TextTypewriter.h"

#include "core/time/VaskTime.h"
#include "engine/object/Fields.h"
#include "engine/object/Time.h"
#include "engine/text/Utf.h"
#include "engine/ui/Text.h"

#include <algorithm>

namespace Vask {

FIELDS(TextTypewriteObject, Component, definedObjectNumber, blinkingDuration, instantWrite)
FIELDS(TextTypewriteController, Component, typeSpeed, speedUpLoopAmount, useBlinkingCursor)

// ---- one text

void TextTypewriteObject::Initialize() {
    const auto* text = object->Get<engine::Text>();
    // What this component has written itself is no new text.
    if (text && text->text != shownText) originalText = engine::ToUtf16(text->text);
    RemoveCursorField();
    WriteText(0);
}

void TextTypewriteObject::WriteText(std::size_t index) {
    const std::u16string_view all = originalText;
    // A step may overshoot the end, and substr would throw for an index beyond it.
    index = std::min(index, all.size());
    // With "Hello" and index 2 this gives "He<color=#00000000>llo</color>".
    UpdateText(engine::ToUtf8(all.substr(0, index)) + "<color=#00000000>" + engine::ToUtf8(all.substr(index)) + "</color>");
}

void TextTypewriteObject::UpdateText(std::string newText) {
    objectText = std::move(newText);
    Show();
}

void TextTypewriteObject::ShowAll() { UpdateText(engine::ToUtf8(originalText)); }

// The cursor keeps its room while it cannot be seen, or words would jump to and fro with it.
void TextTypewriteObject::Show(bool withCursor) {
    shownText = objectText;
    if (useBlinking) shownText += withCursor ? "_" : "<color=#00000000>_</color>";
    if (auto* text = object->Get<engine::Text>()) text->text = shownText;
}

void TextTypewriteObject::AddCursorField() {
    useBlinking = true;
    Show();
}

void TextTypewriteObject::StartBlinkingCursor() {
    // Stops an earlier routine first, or two of them would switch the cursor against each other.
    Stop(blinking);
    if (IsOn()) blinking = Start(BlinkingCursor());
}

void TextTypewriteObject::RemoveCursorField() {
    useBlinking = false;
    Stop(blinking);
    Show();
}

Routine TextTypewriteObject::BlinkingCursor() {
    // At least one engine time step, so that the loop has a real wait even if blinkingDuration is
    // 0.
    const float half = std::max(blinkingDuration, engine::Time::step);
    while (useBlinking) {
        Show(true);
        co_await WaitForSecondsUnslowed(half);
        Show();
        co_await WaitForSecondsUnslowed(half);
    }
}

// ---- several texts, one after the other

void TextTypewriteController::InitializeTexts() {
    typeWriteObjects.clear();
    // Leaves out texts that are inactive themselves. The page around them may still be inactive.
    for (TextTypewriteObject* text : object->GetAllInChildren<TextTypewriteObject>(engine::WithInactive)) {
        if (text->object != object && !text->object->IsActiveSelf()) continue;
        text->Initialize();
        typeWriteObjects.push_back(text);
    }
    // Texts with the same number keep the order in which they were found. Sorting has to come
    // before the cursor is added, since that goes to the last text.
    std::ranges::stable_sort(typeWriteObjects, {}, [](const Ref<TextTypewriteObject>& text) { return text->definedObjectNumber; });
    if (useBlinkingCursor && !typeWriteObjects.empty()) typeWriteObjects.back()->AddCursorField();
    // A typeSpeed of 20 gives 0.05 seconds a step. With 0 or less there is no wait, and Step shows
    // whole texts.
    typeDuration = typeSpeed > 0 ? 1 / typeSpeed : 0;
}

void TextTypewriteController::StartTypeWriting() {
    if (typeWriteObjects.empty()) return;
    typeWriteObjectIndex = 0;
    typeWriteObjects.front()->WriteText(charIndex = 1);
    writingStart = true;
}

void TextTypewriteController::StopTypeWriting() {
    // The flag is cleared before the event, so a listener may start the typing again, and a second
    // stop raises nothing.
    if (std::exchange(writingStart, false)) OnTextWriteFinished();
}

void TextTypewriteController::Tick() {
    if (!writingStart) return;
    if (typeWriteObjectIndex >= typeWriteObjects.size()) {
        if (useBlinkingCursor && !typeWriteObjects.empty()) typeWriteObjects.back()->StartBlinkingCursor();
        StopTypeWriting();
    } else if (typeWriteTimer < typeDuration) {
        typeWriteTimer += engine::Time::unscaledDeltaTime;
    } else {
        // The tick that fills the timer types nothing yet, so with a typeSpeed above 0 a step
        // takes two frames or more: at 60 frames a second there are at most 30 steps.
        typeWriteTimer = 0;
        Step();
    }
}

void TextTypewriteController::Step() {
    Ref current = typeWriteObjects[typeWriteObjectIndex];
    if (current->instantWrite || typeSpeed <= 0) {
        current->ShowAll();
    } else if (charIndex < current->Length()) {
        // With 5 characters and speedUpLoopAmount 2 the index goes 1, 3, 5; the step after that
        // moves on to the next text. The max keeps a negative amount from becoming a huge unsigned
        // number.
        current->WriteText(charIndex += std::size_t(std::max(speedUpLoopAmount, 0)));
        return;
    }
    charIndex = 0;
    ++typeWriteObjectIndex;
}

} // namespace Vask
