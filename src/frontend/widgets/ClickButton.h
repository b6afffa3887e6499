#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/object/Callback.h"

#include <vector>

namespace engine {
class Graphic;
class Image;
class Text;
struct PointerEvent;
}

namespace Vask {

class ButtonSwapper;

/// A button that is clicked or, for players with a pad, only shows the prompt `m_GamepadButton`. Any of its parts may be null.
class ClickButton : public Component {
public:
    using ClickEvent = engine::Callback<void()>;

    Ref<ButtonSwapper> m_GamepadButton;
    Ref<engine::Image> m_ClickButtonHighlight, m_ClickButtonNonHighlight;
    Ref<engine::Text> m_ButtonText;             // if null, the first text among the children
    Ref<engine::Graphic> m_ButtonContent;       // takes the highlight's colour; null: m_ButtonText
    bool m_HideContent = false;                 // hides the content while the button cannot be clicked
    bool m_PlaysSounds = true;                  // false if the action plays its own

    bool IsClickButton = false;                 // can be clicked now

    /// The button cannot be clicked until it is enabled. Later calls only change the action.
    void Initialize(const ClickEvent& clickEvent, Color textHighlightColor);
    /// An enabled button ignores the canvas groups of its parents, so it stays visible when they fade.
    void EnableClickButton(bool enable, bool highlight = false);
    void Hide();
    void HighlightButton(bool highlight);
    /// Highlighting this button then ends the highlight of `buttons`.
    void ConnectClickButtons(std::vector<Ref<ClickButton>> buttons) { m_ConnectedClickButtons = std::move(buttons); }

    void OnBeginHighlight(const engine::PointerEvent&);
    void OnEndHighlight(const engine::PointerEvent&) { HighlightButton(false); }
    void OnClick(const engine::PointerEvent&);

private:
    void SetClickable(bool isClickable);
    void ShowFrames(bool normal, bool highlighted);
    void ShowGlyph(bool show);

    ClickEvent m_ClickEvent;
    Color m_TextHighlightColor;
    bool m_IsInitialized = false;
    std::vector<Ref<ClickButton>> m_ConnectedClickButtons;
    RoutineHandle pop;
};

} // namespace Vask
