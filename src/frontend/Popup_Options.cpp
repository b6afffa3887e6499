/*
 * Closes the options through the popup manager, which closes whichever popup is on top.
 */
#include "frontend/Popup_Options.h"

#include "core/GameController.h"
#include "engine/object/Fields.h"
#include "frontend/PopupManager.h"

namespace Vask {

FIELDS(Popup_Options, Popup)

void Popup_Options::Close() { GameController::Instance()->popupManager->CloseTopPopup(ShowType::ROTATE_BOTTOM, 0.2f); }

} // namespace Vask
