#include "content/platform/XboxManager.h"

#include "content/platform/ReengagementScreen.h"
#include "engine/base/Log.h"
#include "engine/object/Fields.h"
#include "flow/game/SuspensionManager.h"

namespace Vask {

FIELDS(XboxManager, UpdateBaseMono)

void XboxManager::Resume(float) {
    if (Ref suspension = SuspensionManager::Instance()) suspension->ResumeGame();
    if (Ref screen = ReengagementScreen::Instance()) screen->ShowAndCheck();
}

void XboxManager::ConstrainedChanges(bool isConstrained) {
    if (Ref suspension = SuspensionManager::Instance()) suspension->PauseGame(isConstrained);
    OnUpdate.Clear();
    OnConstrainedChange(isConstrained);
}

void XboxManager::SetMainUserProfile(Profile* profile) {
    if (m_MainUserProfile) MainUserProfileChanged(m_MainUserProfile.Get(), profile);
    m_MainUserProfile = profile;
}

void XboxManager::SetRichPresence(RichPresence type) {
    static constexpr const char* presences[] = {"Boss", "Ingame", "Menu"};
    if (!m_MainUserProfile) return;
    if (std::size_t(type) < std::size(presences)) m_MainUserProfile->SendRichPresence(presences[std::size_t(type)]);
    else engine::LogError("Invalide RichPresence Type!");
}

} // namespace Vask
