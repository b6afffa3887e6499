#include "frontend/popups/Popup_PauseMenu.h"

#include "core/time/VaskTime.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "frontend/popups/PopupManager.h"

namespace Vask {

FIELDS(Popup_PauseMenu, Popup)
METHODS(Popup_PauseMenu, OnResumeClick)

void Popup_PauseMenu::Close() { GameController::Instance()->popupManager->CloseTopPopup(ShowType::FADE, 0.2f); }
void Popup_PauseMenu::OnResumeClick() { GameController::Instance()->TogglePause(); }
void Popup_PauseMenu::ShowDarkeningCanvas(bool) {}

void Popup_PauseMenu::OnBeginOpen() { VaskTime::SetPause(true); }

void Popup_PauseMenu::OnFullyClosed() {
    // Behind another popup it is only hidden.
    if (GameController::Instance()->currentGameState() != GameState::PAUSED) VaskTime::SetPause(false);
}

} // namespace Vask
