/*
 * Shows a question with a countdown and keeps or reverts the new settings by the answer. FadeIn
 * blocks the option rows, the end of that transition starts the countdown, and the end of the
 * fade-out unblocks the rows. Running out of time counts as a no.
 */
#include "frontend/options/ConfirmResolutionPopup.h"

#include "audio/MainMenuSoundHandler.h"
#include "core/time/Waits.h"
#include "engine/object/Fields.h"
#include "engine/ui/Text.h"
#include "frontend/options/OptionsElement.h"
#include "frontend/options/OptionsManager.h"
#include "frontend/options/ResolutionInfo.h"
#include "frontend/popups/YesNoButtons.h"

namespace Vask {

FIELDS(ConfirmResolutionPopup, MenuElement, m_ResetTimer, m_Buttons, m_CountdownText)

void ConfirmResolutionPopup::Initialize(OptionsManager* optionsManager) {
    m_TransitionInWithCanvas = false;
    MenuElement::Initialize();
    m_Manager = optionsManager;
    SetCanvasGroupAlpha(0);
    m_Buttons->OnAnswer.AddUnique(this, &ConfirmResolutionPopup::Answer);
    OnTransitionInEnd.AddUnique(this, &ConfirmResolutionPopup::StartCountdown);
    OnTransitionOutEnd.AddUnique(this, &ConfirmResolutionPopup::Unblock);
}

void ConfirmResolutionPopup::Block(bool block) {
    block ? layer.Open() : layer.Close();
    // Unblocking makes every row changeable, whatever it was before the popup.
    for (const Ref<OptionsElement>& row : m_Manager->m_OptionsElements) row->SetChangeable(!block);
}

bool ConfirmResolutionPopup::FadeIn(bool skipDelay, bool skipShownCheck, float duration) {
    if (!MenuElement::FadeIn(skipDelay, skipShownCheck, duration)) return false;
    Block(true);
    m_Buttons->Show();
    // The countdown starts only after the transition, so the full time is shown until then.
    ShowSeconds(m_ResetTimer);
    MainMenuSoundHandler::PlayMenuPopup();
    return true;
}

bool ConfirmResolutionPopup::FadeOut(bool skipDelay, bool force) {
    if (!MenuElement::FadeOut(skipDelay, force)) return false;
    m_Buttons->Listen(false);
    // Stops the routine, which would otherwise still call Cancel after the player has confirmed.
    Stop(countdown);
    return true;
}

void ConfirmResolutionPopup::StartCountdown() {
    m_Buttons->Listen();
    countdown = Start(CountDown());
}

Routine ConfirmResolutionPopup::CountDown() {
    for (float left = m_ResetTimer; left > 0; left -= MenuDeltaTime()) {
        ShowSeconds(left);
        co_await NextFrame();
    }
    Cancel();
}

// The cast cuts off the fraction: 14.9 seconds show as 14, and the last second shows as 0.
void ConfirmResolutionPopup::ShowSeconds(float seconds) const { m_CountdownText->text = engine::ToText(int(seconds)); }

void ConfirmResolutionPopup::Confirm() {
    ResolutionInfo::KeepSettings();
    FadeOut();
}

// Unlike Confirm, this starts no fade-out itself and only calls the manager.
void ConfirmResolutionPopup::Cancel() { m_Manager->RevertResolution(); }

} // namespace Vask
