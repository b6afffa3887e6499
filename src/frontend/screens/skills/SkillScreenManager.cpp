#include "frontend/screens/skills/SkillScreenManager.h"

#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "frontend/popups/PopupManager.h"
#include "frontend/popups/Popup_PauseMenu.h"
#include "frontend/widgets/MenuInput.h"

namespace Vask {

FIELDS(SkillScreenManager, CanvasManager)

void SkillScreenManager::Tick() {
    CanvasManager::Tick();
    Ref game = GameController::Instance();      // in the main menu Back is the hub's
    if (game && IsUp() && MenuInput::ButtonDown(GamePadButton::kButtonB)) game->popupManager->popup_PauseMenu->OnSkillClick();
}

} // namespace Vask
