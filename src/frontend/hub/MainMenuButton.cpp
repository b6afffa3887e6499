/*
 * Gives a button a method that has the global controller load the main menu.
 */
#include "frontend/hub/MainMenuButton.h"

#include "engine/object/Fields.h"
#include "flow/game/GlobalController.h"

namespace Vask {

FIELDS(MainMenuButton, Component)
METHODS(MainMenuButton, OpenMainMenu)

void MainMenuButton::OpenMainMenu() { GlobalController::Instance()->LoadMainMenu(); }

} // namespace Vask
