#pragma once

#include "content/platform/UserManager.h"
#include "core/Singleton.h"
#include "core/types/EngineTypes.h"

namespace Vask {

class GamePadDeviceXboxOne;

/// The console's main user, the statistics that are sent for that user, and pauses that the system asks for. Nothing
/// calls it on this platform.
class XboxManager : public Singleton<XboxManager> {
public:
    enum class RichPresence : std::int32_t { BOSS, INGAME, MENU };
    using Profile = UserManager::Profile;

    engine::Event<bool> OnConstrainedChange;
    engine::Event<Profile*, Profile*> MainUserProfileChanged;       // the old one, the new one
    engine::Event<> OnUpdate;

    void Initialize() {}
    void InitializeInternal() {}
    void SuspendGame() {}
    void Resume(float timeSuspended);
    void ConstrainedChanges(bool isConstrained);

    Profile* MainUserProfile() const { return m_MainUserProfile.Get(); }
    void SetMainUserProfile(Profile* profile);
    void RegisterUserProfile(Profile* profile, int /*controllerId*/) { SetMainUserProfile(profile); }
    void SetRichPresence(RichPresence type);
    /// Sends four statistics of the selected save for the main user.
    void UpdateAllHeroStats();

    // These ask the console's own pads. With any others they return 0 or null.
    int MainUserId() const;
    std::shared_ptr<GamePadDeviceXboxOne> MainUserDevice() const;
    engine::Event<int, int>* MainUserChanged() const;               // the old one, the new one

    void Tick() override { OnUpdate(); }

private:
    Ref<Profile> m_MainUserProfile;
};

} // namespace Vask
