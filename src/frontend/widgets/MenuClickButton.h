#pragma once

#include "core/types/ComponentTypes.h"
#include "core/types/FrontendTypes.h"
#include "engine/object/Callback.h"
#include "story/text/Language.h"

#include <vector>

namespace engine {
class CanvasGroup;
class Graphic;
class Image;
class Outline;
class Shadow;
class Text;
struct PointerEvent;
}

namespace Vask {

class CanvasManager;

/// A button of a screen, for fingers and the mouse. It runs its custom action, or else does what m_ClickType says.
class MenuClickButton : public Component, public ILocalized {
public:
    using Action = engine::Callback<void()>;

    MenuClickButtonType m_ClickType = MenuClickButtonType::BACK;
    Ref<engine::Image> m_HighlightedFrame, m_UnHighlightedFrame;
    std::vector<Ref<engine::Graphic>> m_HighlightElements;
    Ref<engine::Shadow> m_Shadow;       // shown, like the outline, while highlighted
    Ref<engine::Outline> m_Outline;
    Ref<engine::Text> m_Text;           // its colour in the scene is that of the highlight; otherwise the text is white
    bool AutoInitializeAndShow = false;

    bool IsVisible = false;

    /// Hides the button. Only the first call counts. m_ClickType acts on `relatedCanvas`.
    void Initialize(CanvasManager* relatedCanvas);
    /// Later calls only change the action.
    void Initialize(const Action& customAction);
    /// A shown button ignores the canvas groups of its parents, so it stays visible when they fade.
    void Show() { SetVisible(true); }
    void Hide() { SetVisible(false); }
    void Highlight(bool highlight);
    /// Shows the button in grey unless `isPossible`. A grey button still takes clicks.
    void ShowAsPossible(bool isPossible);
    void ChangeTextMakro(std::string_view key);
    engine::CanvasGroup* canvasGroup() const;

    void OnBeginHighlight(const engine::PointerEvent&) { Highlight(true); }
    void OnEndHighlight(const engine::PointerEvent&) { Highlight(false); }
    void OnPointerClick(const engine::PointerEvent&);

    void ShowInCurrentLanguage() override;
    void OnCreate() override;

private:
    void SetVisible(bool visible);
    void ShowHighlight(bool highlight);
    bool IsBlockedBack() const;
    void RunTypedAction();

    bool m_IsInitialized = false;
    bool isPossible = true;
    bool isHighlighted = false;
    Color m_HighlightTextColor;
    Ref<CanvasManager> m_RelatedCanvas;
    Action clickAction;
    std::string textKey;
    RoutineHandle m_ClickAnimation;
};

} // namespace Vask
