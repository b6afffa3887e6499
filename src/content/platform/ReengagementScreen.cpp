/*
 * While m_AskForSplash is set, waits for B on any pad, then closes the screen, notes a change of
 * user and sends the game back to the splash screen. That note stays set until ResetUserChange
 * clears it. The static queries answer false while there is no instance.
 */
#include "content/platform/ReengagementScreen.h"

#include "engine/input/Pad.h"
#include "engine/object/Fields.h"
#include "engine/ui/CanvasGroup.h"
#include "flow/game/GlobalController.h"
#include "flow/game/SuspensionManager.h"

namespace Vask {

FIELDS(ReengagementScreen, UpdateBaseMono)

bool ReengagementScreen::IsOpen() { return Instance() && Instance()->OpenState == State::OPEN; }
bool ReengagementScreen::UserChanged() { return Instance() && Instance()->m_UserChanged; }
void ReengagementScreen::ResetUserChange() {
    if (Instance()) Instance()->m_UserChanged = false;
}

void ReengagementScreen::OnCreate() {
    Singleton::OnCreate();
    m_CanvasGroup = object->Get<engine::CanvasGroup>();
    if (m_CanvasGroup) m_CanvasGroup->alpha = 0;
}

void ReengagementScreen::Close() {
    if (OpenState != State::OPEN) return;
    m_AskForSplash = false;
    OpenState = State::CLOSED;
    if (m_CanvasGroup) m_CanvasGroup->alpha = 0;
    if (Ref suspension = SuspensionManager::Instance()) suspension->PauseGame(false);
}

void ReengagementScreen::Tick() {
    if (!m_AskForSplash) return;
    for (const engine::Pad* pad : engine::Pad::All()) {
        if (!pad->WentDown(engine::PadControl::B)) continue;
        // Close does nothing unless the state is OPEN. Setting it first makes Close hide the
        // screen, end the pause and clear m_AskForSplash.
        OpenState = State::OPEN;
        Close();
        m_UserChanged = true;
        // Returning at once means that two pads pressing B in the same frame cause only one
        // return.
        return GlobalController::Instance()->GoBackToSplash();
    }
}

} // namespace Vask
