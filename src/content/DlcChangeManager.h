#pragma once

#include "core/Singleton.h"
#include "core/types/ContentTypes.h"
#include "core/types/EngineTypes.h"
#include "core/types/InputTypes.h"
#include "engine/base/Math.h"
#include "input/menus/MenuStack.h"

namespace engine {
class CanvasGroup;
class Text;
}

namespace Vask {

class ClickButton;

/// Notices when a DLC is installed or removed while the game runs. Records were loaded at the start, so it tells the
/// player and returns to the splash, which loads them again.
class DlcChangeManager : public Singleton<DlcChangeManager> {
public:
    Ref<engine::Text> popupText;            // at the end of a level
    Ref<engine::Text> menuPopupText;        // in the main menu
    Ref<ClickButton> confirmButton;
    Color buttonHighlightColor;
    bool PopUpIsOpen = false;

    /// Set when the game returns to the splash for a changed DLC, and never reset. From then on, every call of
    /// Database::FindItems looks for the records in the bundles anew.
    static inline engine::Static<bool> GAME_IS_RELOADED = false;

    /// Tells whether the popup about a changed DLC is open, or a NoticePopup. Menus take no input then.
    static bool IsAsking();

    /// Remembers which DLCs are installed now.
    void Initialize();
    /// The main menu calls this in every frame until it returns true. If the player has been told after a level that a DLC
    /// has changed, it goes back to the splash, and returns false. Otherwise it starts to check for changes every second, and
    /// returns true.
    bool CheckDlcChangesContinousInMainMenuAndGoBackToSplashIfReady();
    /// Checks once, and shows the popup if a DLC has changed. When the player has confirmed the popup, the game returns to the
    /// splash: from the main menu at once, after a level only when the player is back in the main menu.
    void CheckForDlcChange();
    void ConfirmPopup() { popupConfirmed = true; }

    void OnCreate() override;

private:
    bool InternalChangeCheck() const;
    engine::Routine CheckContinous();
    void ShowPopUp();
    engine::Routine PopUpUpdate();
    void ShowConfirmButton(InputType inputType);
    void ShowCanvas(bool isShown);
    void BackToSplash();

    Ref<engine::CanvasGroup> canvasGroup;   // on the same object
    std::vector<DLC> installedDlc;
    engine::RoutineHandle checkRoutine;
    engine::RoutineHandle popupUpdate;
    MenuStack::Layer layer{this};
    bool popupConfirmed = false;
    bool isInitialized = false;
    bool isInBackToSplashState = false;
    bool readyForBackToSplash = false;
};

} // namespace Vask
