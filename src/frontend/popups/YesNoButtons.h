#pragma once

#include "core/types/ComponentTypes.h"
#include "core/types/InputTypes.h"
#include "engine/object/Event.h"

namespace engine {
struct PointerEvent;
}

namespace Vask {

class ClickButton;

/// The buttons "yes" and "no" of a question. Arrow keys, a pad or the mouse light one of them, and Return or A confirms it.
/// Escape or B says no. If InputMaster asks for a pad's prompts, the buttons show these, neither is lit, and A says yes.
class YesNoButtons : public Component {
public:
    Ref<ClickButton> m_ConfirmButton, m_CancelButton;       // yes on the left, no on the right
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
    void KeepLit(const engine::PointerEvent&) { Choose(isYesChosen); }      // the button stays lit when the mouse leaves it
    void Yes() { Answer(true); }
    void No() { Answer(false); }
    void Answer(bool yes);
    bool IsPressed(GamePadButton button) const;

    bool isSetUp = false;
    bool isListening = false;
    bool isYesChosen = false;
};

} // namespace Vask
