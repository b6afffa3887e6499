#pragma once

#include "frontend/popups/Popup.h"
#include "input/menus/MenuStack.h"

namespace engine {
class Text;
}

namespace Vask {

class YesNoButtons;

/// Asks whether the player really wants to leave the level, or to restart it, as set by ChangeTexts. The pause menu opens this
/// popup, reads `Result`, and closes the popup after a no.
class BackToMenuPopup : public Popup {
public:
    enum class TextStates { BACK_TO_MENU, RESTART };

    Ref<YesNoButtons> m_Buttons;
    Ref<engine::Text> m_ContentText;    // if null, the text of the child "Content"

    std::optional<bool> Result;         // none until the player has answered

    void ChangeTexts(TextStates texts);
    void ResetResult() { Result.reset(); }
    /// Whether the question is fully open, answered or not. Meanwhile the pause menu neither opens nor closes.
    bool GetIsUpdating() const { return m_Update; }
    void SetUpdate(bool value);
    void Confirm() { TakeAnswer(true); }
    void Cancel() { TakeAnswer(false); }

    void Tick() override;

protected:
    void InitializeSpecificPopup() override;
    void OnBeginOpen() override;
    void OnFullyOpened() override;
    void OnBeginClose() override;

private:
    void TakeAnswer(bool yes);

    MenuStack::Layer layer{this};
    bool m_Update = false;
};

} // namespace Vask
