/*
 * Runs the question as one routine: Open starts Ask unless it is still running, the buttons'
 * OnAnswer puts the reply into `answer`, and Ask waits for it, fades out and only then resets the
 * skills.
 */
#include "frontend/screens/skills/ResetSkillConfirmElement.h"

#include "core/time/Waits.h"
#include "engine/object/Fields.h"
#include "frontend/popups/YesNoButtons.h"
#include "frontend/screens/skills/SkillScreenManager.h"
#include "frontend/widgets/MenuInput.h"
#include "input/InputMaster.h"

namespace Vask {

FIELDS(ResetSkillConfirmElement, MenuElement, m_Delay, m_Buttons)

void ResetSkillConfirmElement::Open(SkillScreenManager& screenManager) {
    m_ScreenManager = &screenManager;
    m_Buttons->OnAnswer.AddUnique(this, &ResetSkillConfirmElement::Answer);
    if (!asking) asking = Start(Ask());
}

Routine ResetSkillConfirmElement::Ask() {
    layer.Open();
    m_Buttons->Show();
    FadeIn(true, true);
    while (m_TransitionActive) co_await NextFrame();
    // Drops a reply left over from the last question or given during the fade.
    answer.reset();
    for (float time = 0; !answer && time < m_Delay && InputMaster::LastInputType() != InputType::KEYBOARD; time += MenuDeltaTime()) {
        co_await NextFrame();
        if (MenuInput::ButtonDown(GamePadButton::kButtonB)) Answer(false);
    }
    m_Buttons->Listen(!answer);
    while (!answer) co_await NextFrame();
    FadeOut(true);
    while (m_TransitionActive) co_await NextFrame();
    layer.Close();
    if (*answer) m_ScreenManager->ResetSkills();
}

void ResetSkillConfirmElement::Dismiss() {
    if (asking) {
        // The stopped routine does not reach its own clean-up, so the layer is closed and the
        // buttons are silenced here.
        asking->Stop();
        layer.Close();
        m_Buttons->Listen(false);
    }
    HideAtOnce();
}

} // namespace Vask
