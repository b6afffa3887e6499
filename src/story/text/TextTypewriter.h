#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/object/Event.h"

#include <string>
#include <vector>

namespace engine { class Text; }

namespace Vask {

/// A text that is typed letter by letter. The letters to come are there already, but unseen, so that no word jumps to the next line.
class TextTypewriteObject : public Component {
public:
    int definedObjectNumber = 0;        // texts are typed in the order of these numbers
    float blinkingDuration = 0.2f;      // seconds that the cursor is on, or off
    bool instantWrite = false;

    /// Keeps what the text says now as the words to type, and hides them.
    void Initialize();
    /// Returns the number of characters, including those of tags.
    std::size_t Length() const { return originalText.size(); }
    /// Shows the first `index` characters.
    void WriteText(std::size_t index);
    /// Shows this text at once, without typing it.
    void UpdateText(std::string newText);
    void ShowAll();

    void AddCursorField();
    void StartBlinkingCursor();
    void RemoveCursorField();

private:
    void Show(bool withCursor = false);
    Routine BlinkingCursor();

    std::u16string originalText;
    std::string objectText, shownText;  // without and with the cursor, which may be invisible
    bool useBlinking = false;
    RoutineHandle blinking;
};

/// Types the texts of its object and of that object's children one after the other, in real time.
class TextTypewriteController : public Component {
public:
    float typeSpeed = 1;                // steps a second at most; with 0 a text comes at once
    int speedUpLoopAmount = 1;          // characters a step
    bool useBlinkingCursor = false;     // behind the last text
    float typeDuration = 1;             // seconds a step; InitializeTexts sets it from typeSpeed
    engine::Event<> OnTextWriteFinished;

    /// Keeps what the texts say now as the words to type, and hides them.
    void InitializeTexts();
    void StartTypeWriting();
    /// Letters that have not been typed yet stay hidden.
    void StopTypeWriting();
    bool IsWriting() const { return writingStart; }

    void Tick() override;

private:
    void Step();

    std::vector<Ref<TextTypewriteObject>> typeWriteObjects;
    std::size_t typeWriteObjectIndex = 0, charIndex = 0;
    float typeWriteTimer = 0;
    bool writingStart = false;
};

} // namespace Vask
