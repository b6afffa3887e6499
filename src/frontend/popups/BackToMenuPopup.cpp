/*
 * Puts a yes-or-no question over the paused level and holds the answer in Result for whoever
 * opened it. Each opening clears the last answer, and a new one counts only from the end of the
 * opening to the start of the closing.
 */
#include "frontend/popups/BackToMenuPopup.h"

#include "audio/MainMenuSoundHandler.h"
#include "core/time/VaskTime.h"
#include "engine/object/Fields.h"
#include "engine/ui/Text.h"
#include "frontend/popups/YesNoButtons.h"
#include "story/text/Language.h"
#include "story/text/TextAdjustmentManager.h"

namespace Vask {

FIELDS(BackToMenuPopup, Popup, m_Buttons, m_ContentText)

void BackToMenuPopup::InitializeSpecificPopup() {
    if (!m_ContentText) m_ContentText = object->FindInChildren("Content", engine::WithInactive)->Get<engine::Text>();
    m_Buttons->OnAnswer.Add(this, &BackToMenuPopup::TakeAnswer);
}

void BackToMenuPopup::ChangeTexts(TextStates texts) {
    const bool restarts = texts == TextStates::RESTART;
    TextAdjustmentManager::Write(*m_ContentText, Language::Get(restarts ? "T_RESTART_LEVEL_QUESTION" : "T_RETURN_TO_MAIN_MENU_QUESTION"));
    m_Buttons->SetConfirmLabel(restarts ? "T_PAUSE_RESTART" : "T_PAUSE_BACKTOMENU");
}

void BackToMenuPopup::SetUpdate(bool value) {
    m_Update = value;
    m_Buttons->Listen(value);
}

// The first answer stands: a no that follows a yes changes nothing until ResetResult.
void BackToMenuPopup::TakeAnswer(bool yes) {
    if (m_Update && !Result) Result = yes;
}

void BackToMenuPopup::OnBeginOpen() {
    layer.Open();
    SetUpdate(false);
    ResetResult();
    VaskTime::SetPause(true);
    m_Buttons->Show();
    MainMenuSoundHandler::PlayMenuPopup();
}

void BackToMenuPopup::OnFullyOpened() {
    VaskTime::SetPause(true);
    SetUpdate(true);
}

void BackToMenuPopup::OnBeginClose() {
    layer.Close();
    SetUpdate(false);
    VaskTime::SetPause(false);
}

void BackToMenuPopup::Tick() {
    Popup::Tick();
    // Other code may end the pause while the question is open, so it is set again, but only until
    // there is an answer.
    if (m_Update && !Result && !VaskTime::isPaused) VaskTime::SetPause(true);
}

} // namespace Vask
