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

/// Notices contents that are installed or removed while the game runs. What the game knows of its contents was read at
/// the start, so it tells the player and starts anew from the splash.
class DlcChangeManager : public Singleton<DlcChangeManager> {
public:
    Ref<engine::Text> popupText;            // at the end of a level
    Ref<engine::Text> menuPopupText;        // in the main menu
    Ref<ClickButton> confirmButton;
    Color buttonHighlightColor;
    bool PopUpIsOpen = false;

    /// The game has started anew since the process began: lists of records are read again.
    static inline engine::Static<bool> GAME_IS_RELOADED = false;

    /// Its popup or a notice is open, and menus rest.
    static bool IsAsking();

    /// Remembers what is installed now.
    void Initialize();
    /// For every frame of the main menu: from then on it looks once a second. True when this call began it.
    bool CheckDlcChangesContinousInMainMenuAndGoBackToSplashIfReady();
    /// Looks once. The player stays in the level; the main menu then starts anew.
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
