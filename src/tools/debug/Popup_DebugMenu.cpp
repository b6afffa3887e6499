#include "tools/debug/Popup_DebugMenu.h"

#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "frontend/popups/PopupManager.h"

namespace Vask {

FIELDS(Popup_DebugMenu, Popup, m_SkillScreen)

void Popup_DebugMenu::Close() { GameController::Instance()->popupManager->CloseTopPopup(ShowType::ROTATE, 0.2f); }
void Popup_DebugMenu::CloseSkills() { m_SkillScreen->SetActive(false); }

} // namespace Vask
