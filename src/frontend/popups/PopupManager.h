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

/// Popups, one above the other: those of a level, or what a screen brings itself.
class PopupManager : public InitializableBehaviour<> {
public:
    Ref<Popup_Options> popup_Options;
    Ref<Popup_DebugMenu> popup_DebugMenu;       // gone once the level is set up: players never see it
    Ref<Popup_PauseMenu> popup_PauseMenu;
    Ref<Popup_Tutorial> popup_Tutorial;
    Ref<BackToMenuPopup> popup_BackToMenu;
    bool introductionIsActive = false;          // somebody is being introduced

    /// Above what is open. One that is open already stays where it is.
    void OpenPopup(Popup* popup, Popup::ShowType showType, float showTransitionDuration);
    /// What lies below it comes back. One that lies below others is hidden already, and will not come back.
    void ClosePopup(Popup* popup, Popup::ShowType showType, float transitionDuration);
    bool IsTransitionActive() const;

protected:
    Routine InitializeInternalAsync() override;

private:
    std::vector<Ref<Popup>> popupStack;
    std::vector<Ref<Popup>> allPopups;
};

} // namespace Vask
