#pragma once

#include "core/update/InitializableBehaviour.h"
#include "frontend/popups/Popup.h"

#include <vector>

namespace Vask {

class BackToMenuPopup;
class Popup_DebugMenu;
class Popup_Options;
class Popup_PauseMenu;
class Popup_Tutorial;

/// A stack of popups, of which only the top one is visible. But a popup with PreventClosedown, such as the menu at a level's end,
/// stays visible below others. A level has one such stack, and so has the skill screen.
class PopupManager : public InitializableBehaviour<> {
public:
    Ref<Popup_Options> popup_Options;
    Ref<Popup_DebugMenu> popup_DebugMenu;       // gone once the level is set up: players never see it
    Ref<Popup_PauseMenu> popup_PauseMenu;
    Ref<Popup_Tutorial> popup_Tutorial;
    Ref<BackToMenuPopup> popup_BackToMenu;
    bool introductionIsActive = false;          // whether the top popup introduces a character

    /// Opens the popup on top of the stack, and hides the one below. Does nothing if it is in the stack already.
    void OpenPopup(Popup* popup, Popup::ShowType showType, float showTransitionDuration);
    /// Closes the top popup, and shows the one below again. A popup further down is hidden already, and only leaves the stack.
    void ClosePopup(Popup* popup, Popup::ShowType showType, float transitionDuration);
    bool IsTransitionActive() const;

protected:
    Routine InitializeInternalAsync() override;

private:
    std::vector<Ref<Popup>> popupStack;
    std::vector<Ref<Popup>> allPopups;
};

} // namespace Vask
