#include "frontend/screens/skills/ResetSkillConfirmElement.h"

#include "core/time/Waits.h"
#include "engine/object/Fields.h"
#include "frontend/screens/skills/SkillScreenManager.h"
#include "frontend/widgets/ClickButton.h"
#include "frontend/widgets/MenuInput.h"
#include "input/InputMaster.h"

namespace Vask {

FIELDS(ResetSkillConfirmElement, MenuElement, m_Delay, m_ClickButtonsCancel, m_ClickButtonsConfirm, m_TextHighlightColor)

void ResetSkillConfirmElement::Open(SkillScreenManager& screenManager) {
    m_ScreenManager = &screenManager;
    m_ClickButtonsCancel->Initialize({this, &ResetSkillConfirmElement::Close}, m_TextHighlightColor);
    m_ClickButtonsConfirm->Initialize({this, &ResetSkillConfirmElement::TryResetSkills}, m_TextHighlightColor);
    m_ClickButtonsCancel->ConnectClickButtons({m_ClickButtonsConfirm});
    m_ClickButtonsConfirm->ConnectClickButtons({m_ClickButtonsCancel});
    for (const Ref<ClickButton>& button : {m_ClickButtonsCancel, m_ClickButtonsConfirm}) button->Hide();
    if (!asking) asking = Start(Ask());
}

Routine ResetSkillConfirmElement::Ask() {
    layer.Open();
    FadeIn(true, true);
    while (m_TransitionActive) co_await NextFrame();
    answer.reset();
    for (const Ref<ClickButton>& button : {m_ClickButtonsCancel, m_ClickButtonsConfirm})
        button->EnableClickButton(InputMaster::LastInputType() == InputType::KEYBOARD, button == m_ClickButtonsConfirm);
    for (float time = 0; !answer; time += MenuDeltaTime()) {
        co_await NextFrame();
        const bool canConfirm = m_ClickButtonsConfirm->IsClickButton || time >= m_Delay;
        if (MenuInput::ButtonDown(GamePadButton::kButtonB)) Close();
        else if (canConfirm && MenuInput::ButtonDown(GamePadButton::kButtonA)) TryResetSkills();
    }
    for (const Ref<ClickButton>& button : {m_ClickButtonsCancel, m_ClickButtonsConfirm}) button->Hide();
    FadeOut(true);
    while (m_TransitionActive) co_await NextFrame();
    layer.Close();
    if (*answer) m_ScreenManager->ResetSkills();
}

void ResetSkillConfirmElement::Answer(bool yes) {
    if (!answer) answer = yes;
}

void ResetSkillConfirmElement::Dismiss() {
    if (asking) {
        asking->Stop();
        layer.Close();
        for (const Ref<ClickButton>& button : {m_ClickButtonsCancel, m_ClickButtonsConfirm}) button->Hide();
    }
    HideAtOnce();
}

} // namespace Vask
