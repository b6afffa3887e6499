#pragma once

#include "core/types/ComponentTypes.h"
#include "core/types/InputTypes.h"
#include "engine/object/Event.h"

namespace engine {
struct PointerEvent;
}

namespace Vask {

class ClickButton;

/// The two answers to a question. One is lit: arrow keys, a pad or the mouse choose it, and Return or A confirms it. Escape and B
/// say no. If they show a pad's buttons instead, none is lit, and A says yes. They fade with the question.
class YesNoButtons : public Component {
public:
    Ref<ClickButton> m_ConfirmButton, m_CancelButton;       // the first on the left
    Color m_HighlightColor{1, 1, 1, 1};

    bool m_AsksFirstPlayer = false;                         // no other player's pad can answer
    engine::Event<bool> OnAnswer;

    /// Call it when the question opens. Answers count only after Listen.
    void Show();
    /// With true, lets the player answer once. With false, ignores answers.
    void Listen(bool listens = true) { isListening = listens; }
    void SetConfirmLabel(std::string_view key);

    void Tick() override;

private:
    void OnLastInputChanged(InputType newInputType);
    void Choose(bool yes);
    void PointAtYes(const engine::PointerEvent&) { isYesChosen = true; }
    void PointAtNo(const engine::PointerEvent&) { isYesChosen = false; }
    void KeepLit(const engine::PointerEvent&) { Choose(isYesChosen); }      // Return still confirms a button that the mouse has left
    void Yes() { Answer(true); }
    void No() { Answer(false); }
    void Answer(bool yes);
    bool IsPressed(GamePadButton button) const;

    bool isSetUp = false;
    bool isListening = false;
    bool isYesChosen = false;
};

} // namespace Vask
