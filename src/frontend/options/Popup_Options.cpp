/*
 * Wraps the options list in a popup for use in a level and ties the list's calls to the popup's
 * stages. Rows are reset when opening begins, input starts once the popup is fully open, and it
 * ends as soon as closing begins. The object is active only from the start of opening to the end
 * of closing.
 */
#include "frontend/options/Popup_Options.h"

#include "audio/MainMenuSoundHandler.h"
#include "engine/object/Fields.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectTransform.h"
#include "flow/game/GameController.h"
#include "frontend/options/OptionsManager.h"
#include "frontend/popups/PopupManager.h"
#include "frontend/popups/Popup_PauseMenu.h"
#include "frontend/widgets/ControlTextsHandler.h"
#include "frontend/widgets/MenuClickButton.h"
#include "hud/HUDManager.h"

namespace Vask {

FIELDS(Popup_Options, Popup, m_BackButton)

void Popup_Options::InitializeSpecificPopup() {
    m_OptionsManager = object->Get<OptionsManager>();
    // Must run before the object is deactivated below, because Initialize gathers only active
    // rows.
    m_OptionsManager->Initialize(false, nullptr);
    m_BackButton->Initialize({this, &Popup_Options::Close});
    m_BackButton->Show();
    m_BackButton->canvasGroup()->ignoresParentGroups = false;
    thisRectTransform->object->SetActive(false);        // so that its rows cost no time in battle
}

void Popup_Options::Close() {
    // Ignores requests during the opening and closing motion, so the popup can't be closed twice.
    if (!IsFullyOpen() || m_OptionsManager->InputBlocked()) return;
    MainMenuSoundHandler::PlayButtonBack();
    Ref popups = GameController::Instance()->popupManager;
    popups->ClosePopup(this, ShowType::ROTATE_BOTTOM, 0.2f);
    if (popups->popup_PauseMenu->m_ShowEndScreen) Popup_PauseMenu::ShowEndScreen(true);
}

void Popup_Options::OnBeginOpen() {
    thisRectTransform->object->SetActive(true);
    m_OptionsManager->ResetRows();
}

void Popup_Options::OnFullyOpened() { m_OptionsManager->BeginInput(); }

void Popup_Options::OnBeginClose() {
    // Stands before the early return, since changes must be saved even if there are no prompts to
    // hide.
    m_OptionsManager->EndInput();
    Ref prompts = GameController::Instance()->hudManager->controlTextsHandler;
    if (!prompts || !prompts->WillBeShown()) return;
    prompts->ShowLeftButtons(false, 0);
    prompts->ShowRightButtons(false, 0);
}

void Popup_Options::OnFullyClosed() {
    Popup::OnFullyClosed();
    // Only now, so that the list stays visible during the closing motion.
    thisRectTransform->object->SetActive(false);
}

} // namespace Vask
