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

    /// True once the game has returned to the splash for a changed DLC, so that lists of records are read again.
    static inline engine::Static<bool> GAME_IS_RELOADED = false;

    /// Tells whether this popup or a NoticePopup is open. Menus take no input then.
    static bool IsAsking();

    /// Remembers what is installed now.
    void Initialize();
    /// Goes back to the splash if a DLC has changed during a level. Otherwise starts a check that repeats every second, and
    /// returns true. The main menu calls this in every frame until then.
    bool CheckDlcChangesContinousInMainMenuAndGoBackToSplashIfReady();
    /// Checks once, and shows the popup if a DLC has changed. At the end of a level, the splash follows once the player
    /// is back in the main menu.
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
