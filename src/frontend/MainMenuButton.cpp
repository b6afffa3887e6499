/*
 * Gives a button OpenMainMenu, which asks the global controller to load the main menu.
 */
#include "frontend/MainMenuButton.h"

#include "core/GlobalController.h"
#include "engine/object/Fields.h"

namespace Vask {

FIELDS(MainMenuButton, Component)
METHODS(MainMenuButton, OpenMainMenu)

void MainMenuButton::OpenMainMenu() { GlobalController::Instance()->LoadMainMenu(); }

} // namespace Vask
