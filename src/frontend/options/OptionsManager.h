#pragma once

#include "engine/base/Static.h"
#include "frontend/widgets/CanvasManager.h"
#include "input/HeldInput.h"

namespace engine {
class RectTransform;
class ScrollRect;
struct PointerEvent;
}

namespace Vask {

class ConfirmResolutionPopup;
class OptionsElement;

/// The list of options: a screen of the main menu, and the inside of Popup_Options in a level. Settings take effect at once,
/// except the resolution and the window mode, which wait for Apply. The profile is saved when the list or the game closes.
class OptionsManager : public CanvasManager {
public:
    Ref<ConfirmResolutionPopup> m_Popup;
    Ref<engine::ScrollRect> m_List;
    Ref<engine::RectTransform> m_ScrollThumb;       // shows by its anchors which part of the list is seen

    std::vector<Ref<OptionsElement>> m_OptionsElements;     // the rows from top to bottom
    static inline engine::Static<bool> IsOpen = false;      // whether the options are open in the main menu

    void Initialize(bool forceReinitialize, const MenuTagReference* tagReference) override;
    void TransitionIn(bool withMenuTags) override;
    void TransitionOut(const Elements& ignoreElements) override;

    // What TransitionIn and TransitionOut do for the rows. In a level, Popup_Options calls these functions directly.
    void ResetRows();
    void BeginInput();
    void EndInput();

    bool TakesInput() const;
    OptionsElement* CurSelected() const { return m_CurSelected.Get(); }
    void SetCurSelectedOption(OptionsElement* row);
    void SelectFirst();
    void Deselect();
    /// Returns whether any row has set its SomethingChanged since the last call. Resolution and window mode never do.
    bool SomethingChanged();

    /// Applies the chosen resolution and window mode. If they are in use already, closes the list.
    void Apply();
    void RevertResolution();
    /// Closes the list like the Back button.
    void Close();

    void Tick() override;
    void OnAppQuit() override { SaveChanges(); }

private:
    void SaveChanges();
    void MoveFocus(int direction);
    void FollowFocus();
    void OnRail(const engine::PointerEvent& event);
    float SeenPart() const;

    bool isFollowing = false;           // the list scrolls until the current row is seen
    Ref<OptionsElement> m_CurSelected;
    HeldInput held;
};

} // namespace Vask
