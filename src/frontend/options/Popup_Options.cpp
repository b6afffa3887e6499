#include "frontend/options/Popup_Options.h"

#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "frontend/popups/PopupManager.h"

namespace Vask {

FIELDS(Popup_Options, Popup)

void Popup_Options::Close() { GameController::Instance()->popupManager->CloseTopPopup(ShowType::ROTATE_BOTTOM, 0.2f); }

} // namespace Vask
