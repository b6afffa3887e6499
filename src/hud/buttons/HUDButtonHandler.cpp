/*
 * Connects the HUD's pause button to GameController's TogglePause, if the HUD has such a button.
 */
#include "hud/buttons/HUDButtonHandler.h"

#include "engine/object/Fields.h"
#include "engine/ui/Button.h"
#include "flow/game/GameController.h"
#include "hud/HUDManager.h"

namespace Vask {

FIELDS(HUDButtonHandler, Component)

void HUDButtonHandler::SetupDefaultButtonCalls(HUDManager& hudManager) {
    engine::Button* pause = hudManager.GetSpecificTouchButton(ButtonID::BUTTON_PAUSE);
    if (!pause) return;
    // Without this, a second setup would add a second handler, and one click would toggle the
    // pause twice.
    pause->onClick.Clear();
    pause->onClick.Add(this, &HUDButtonHandler::OnPauseButton);
}

void HUDButtonHandler::OnPauseButton() { GameController::Instance()->TogglePause(); }

} // namespace Vask
