/*
 * Passes the system's requests to pause and resume on to the game, and sends presence and
 * statistics through the main user's profile. That profile is the shared state: until
 * SetMainUserProfile stores one, both sending methods return without doing anything. Other
 * managers are looked up at each call and skipped when absent. The main user's id, device and
 * change event come from the pads of InputMaster, not from the profile.
 */
#include "content/platform/XboxManager.h"

#include "content/platform/ReengagementScreen.h"
#include "engine/base/Log.h"
#include "engine/object/Fields.h"
#include "flow/game/SuspensionManager.h"
#include "input/InputMaster.h"
#include "input/pads/consoles/GamePadControllerXboxOne.h"
#include "save/profile/CurrentProfile.h"
#include "save/profile/SaveProfile.h"

namespace Vask {

FIELDS(XboxManager, UpdateBaseMono)

void XboxManager::Resume(float) {
    if (Ref suspension = SuspensionManager::Instance()) suspension->ResumeGame();
    if (Ref screen = ReengagementScreen::Instance()) screen->ShowAndCheck();
}

void XboxManager::ConstrainedChanges(bool isConstrained) {
    if (Ref suspension = SuspensionManager::Instance()) suspension->PauseGame(isConstrained);
    // Cleared before the event below goes out, so a listener that subscribes to OnUpdate from
    // inside that event stays subscribed.
    OnUpdate.Clear();
    OnConstrainedChange(isConstrained);
}

void XboxManager::SetMainUserProfile(Profile* profile) {
    // Raised before the field changes, so a listener that calls MainUserProfile still gets the old
    // one. The first profile, set while the field is null, raises nothing.
    if (m_MainUserProfile) MainUserProfileChanged(m_MainUserProfile.Get(), profile);
    m_MainUserProfile = profile;
}

void XboxManager::SetRichPresence(RichPresence type) {
    // The value of RichPresence is the index, so the order must match the enum.
    static constexpr const char* presences[] = {"Boss", "Ingame", "Menu"};
    if (!m_MainUserProfile) return;
    // As an unsigned number a negative value becomes huge, so one comparison guards both ends: 2
    // sends "Menu", while 3 and -1 are logged.
    if (std::size_t(type) < std::size(presences)) m_MainUserProfile->SendRichPresence(presences[std::size_t(type)]);
    else engine::LogError("Invalide RichPresence Type!");
}

void XboxManager::UpdateAllHeroStats() {
    const SaveProfile* profile = CurrentProfile();
    if (!m_MainUserProfile || !profile) return;
    const StatisticsData& statistics = profile->statistics;
    m_MainUserProfile->SendStat("AircraftKills", statistics.KilledAircraftsCount);
    m_MainUserProfile->SendStat("PlayerDeath", statistics.PlayerDeathCount);
    m_MainUserProfile->SendStat("TotalDamage", std::int32_t(statistics.TotalDamage));
    m_MainUserProfile->SendStat("Playtime", int(statistics.TotalPlaytime));
}

static GamePadControllerXboxOne* Pads() {
    Ref master = InputMaster::Instance();
    // The cast gives null for another class of pads as well as for no pads, so the getters below
    // need one test.
    return master ? dynamic_cast<GamePadControllerXboxOne*>(master->gamePadController.get()) : nullptr;
}

int XboxManager::MainUserId() const { return Pads() ? Pads()->MainUserID() : 0; }
std::shared_ptr<GamePadDeviceXboxOne> XboxManager::MainUserDevice() const { return Pads() ? Pads()->MainUserDevice : nullptr; }
engine::Event<int, int>* XboxManager::MainUserChanged() const { return Pads() ? &Pads()->MainUserChanged : nullptr; }

} // namespace Vask
