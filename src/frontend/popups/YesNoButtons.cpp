/*
 * Lets the player choose between two buttons by pointer, keys or pad, and reports one answer
 * through OnAnswer. Show prepares the buttons with yes chosen but leaves isListening false; until
 * it is set, Tick and Answer ignore all input. Answer clears it again, so each question needs it
 * set anew.
 */
#include "frontend/popups/YesNoButtons.h"

#include "audio/MainMenuSoundHandler.h"
#include "engine/object/Fields.h"
#include "engine/text/Utf.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/EventTrigger.h"
#include "engine/ui/Text.h"
#include "frontend/popups/NoticePopup.h"
#include "frontend/widgets/ClickButton.h"
#include "frontend/widgets/MenuInput.h"
#include "input/InputMaster.h"
#include "input/menus/MenuKeyboardKeys.h"
#include "input/menus/MenuStack.h"
#include "input/pads/GamePadController.h"
#include "story/text/Language.h"
#include "story/text/TextAdjustmentManager.h"

namespace Vask {

FIELDS(YesNoButtons, Component, m_ConfirmButton, m_CancelButton, m_HighlightColor, m_AsksFirstPlayer)

void YesNoButtons::Show() {
    // The handlers are added only at the first call, or each further Show would make them run once
    // more per event.
    if (!std::exchange(isSetUp, true)) {
        m_ConfirmButton->Initialize({this, &YesNoButtons::Yes}, m_HighlightColor);
        m_CancelButton->Initialize({this, &YesNoButtons::No}, m_HighlightColor);
        m_ConfirmButton->ConnectClickButtons({m_CancelButton});
        m_CancelButton->ConnectClickButtons({m_ConfirmButton});
        m_ConfirmButton->object->Get<engine::EventTrigger>()->Add(engine::PointerEventKind::Enter, this, &YesNoButtons::PointAtYes);
        m_CancelButton->object->Get<engine::EventTrigger>()->Add(engine::PointerEventKind::Enter, this, &YesNoButtons::PointAtNo);
        for (const Ref<ClickButton>& button : {m_ConfirmButton, m_CancelButton})
            button->object->Get<engine::EventTrigger>()->Add(engine::PointerEventKind::Exit, this, &YesNoButtons::KeepLit);
        InputMaster::InputTypeChanged.Add(this, &YesNoButtons::OnLastInputChanged);
    }
    isListening = false;
    OnLastInputChanged(InputMaster::LastInputType());
}

void YesNoButtons::OnLastInputChanged(InputType newInputType) {
    for (const Ref<ClickButton>& button : {m_ConfirmButton, m_CancelButton}) {
        button->EnableClickButton(newInputType == InputType::KEYBOARD);
        button->object->Get<engine::CanvasGroup>()->ignoresParentGroups = false;
    }
    // A change of the input device sets the choice back to yes, even in the middle of a question.
    Choose(true);
}

void YesNoButtons::SetConfirmLabel(std::string_view key) {
    TextAdjustmentManager::Write(*m_ConfirmButton->m_ButtonText, engine::ToUpper(Language::Get(key)));
}

void YesNoButtons::Choose(bool yes) {
    isYesChosen = yes;
    (yes ? m_ConfirmButton : m_CancelButton)->HighlightButton(true);
}

void YesNoButtons::Answer(bool yes) {
    // Only the first answer counts. The flag is cleared before OnAnswer, so a handler may start
    // listening again for another question.
    if (!std::exchange(isListening, false)) return;
    if (yes) MainMenuSoundHandler::PlayButtonConfirm();
    else MainMenuSoundHandler::PlayButtonBack();
    Choose(yes);
    OnAnswer(yes);
}

bool YesNoButtons::IsPressed(GamePadButton button) const {
    // Either the menu's own input is asked, or the keyboard and every connected pad, so that
    // anyone can answer.
    if (m_AsksFirstPlayer) return MenuInput::ButtonDown(button);
    Ref keys = MenuKeyboardKeys::Instance();
    Ref input = InputMaster::Instance();
    return (keys && keys->GetButtonDown(button)) ||
           (input && std::ranges::any_of(input->gamePadController->GetGamePads(), [=](const auto& pad) { return pad->GetButtonDown(button); }));
}

void YesNoButtons::Tick() {
    // An open notice lies in front and gets the presses first.
    if (!isListening || NoticePopup::IsOpen()) return;
    if (IsPressed(GamePadButton::kButtonB)) return No();
    const bool isOneLit = m_ConfirmButton->IsClickButton;
    // HasJustChanged keeps the press that opened this question from also answering it. If no
    // button is lit, this press means yes.
    if (!MenuStack::HasJustChanged() && IsPressed(GamePadButton::kButtonA)) return Answer(isYesChosen || !isOneLit);
    const int side = isOneLit ? MenuInput::Horizontal() : 0;        // without a lit button there is nothing to choose
    // A negative side means yes, a positive one no. With yes chosen, -1 changes nothing and 1
    // moves to no, so a held direction does not repeat the sound.
    if (side == 0 || (side < 0) == isYesChosen) return;
    MainMenuSoundHandler::PlayButton();
    Choose(side < 0);
}

} // namespace Vask
