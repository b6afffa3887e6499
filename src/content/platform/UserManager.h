#pragma once

#include "content/AsyncOp.h"
#include "content/platform/INativeMessageReceiver.h"
#include "engine/base/OrderedMap.h"
#include "engine/object/Event.h"

#include <cstdint>

namespace engine { class Texture; }

namespace Vask {

/// Settings that a module of the platform library gets before it starts.
using BackendData = engine::OrderedMap<std::string, std::string>;

/// An achievement as the platform knows it.
struct AchievementConfiguration {
    std::string RemoteIdentifier;
    std::uint32_t TotalSteps = 0;       // how many steps complete the achievement
};
using AchievementConfigurations = engine::OrderedMap<std::string, AchievementConfiguration>;    // by the game's own names

/// The platform's users: who plays, their pictures and achievements.
class UserManager final : public INativeMessageReceiver {
public:
    struct Achievement {
        std::string AchievementIdentifier;
        std::uint32_t Progress = 0;     // steps
        bool IsUnlocked = false;
    };

    /// A user. Profiles are kept until the game ends, so pointers to them stay valid.
    class Profile final : public engine::Living {
    public:
        Profile(std::string identifier, std::string name, std::uint64_t controllerId);
        ~Profile() override;

        const std::string Identifier;
        const std::string Name;
        std::unique_ptr<engine::Texture> Avatar;        // null until it arrives
        /// Has no value until RequestAchievements lists all achievements, at first without progress. The answer adds that.
        std::optional<engine::OrderedMap<std::string, Achievement>> Achievements;
        std::vector<std::uint64_t> Controllers;

        bool IsSignedIn() const;
        void SignIn();
        void SignOut();

        bool IsControllerAssigned(std::uint64_t controllerId) const;
        void AddController(std::uint64_t controllerId);
        void RemoveController(std::uint64_t controllerId);

        /// The event AvatarReceived brings the answer.
        void RequestAvatarImage();
        /// The event AchievementsReceived brings the answer.
        void RequestAchievements();
        const Achievement* GetAchievement(std::string_view gameIdentifier) const;
        void UpdateAchievement(std::string_view gameIdentifier, std::uint32_t steps);
        void ShowAchievementUI();

        void SendStat(const std::string& statIdentifier, int value);
        void SendStat(const std::string& statIdentifier, float value);
        void SendStat(const std::string& statIdentifier, const std::string& value);
        void SendRichPresence(const std::string& presenceString, const std::vector<std::string>& tokens = {});

    private:
        friend class UserManager;
        void UpdateAvatar(int width, int height, std::string_view bytes);
        void UpdateAchievements(const NativeArguments& arguments);
    };

    static UserManager& Instance();

    // The profile that an event passes on is null if the user is unknown.
    engine::Event<bool> InitFinished;
    engine::Event<Profile*> AvatarReceived;
    engine::Event<Profile*> AchievementsReceived;
    engine::Event<Profile*, bool> AchievementsUIClosed;
    engine::Event<Profile*, std::uint64_t> UserSelected;
    engine::Event<Profile*, bool> UserSignIn;
    engine::Event<Profile*, bool> UserSignOut;
    engine::Event<std::uint64_t, Profile*, Profile*> ControllerPairingChanged;      // the new user, then the previous one

    AchievementConfigurations AchievementConfiguration;

    /// Starts the platform library's module for users. RuntimeSettings::Platform adds its own settings to `customData`.
    /// Call this only once: after the module has started, another operation would never end.
    std::shared_ptr<AsyncOp<bool>> InitAsync(AchievementConfigurations achievementConfiguration,
                                             BackendData customData = {});
    void Init(const BackendData& backendData, const AchievementConfigurations& achievementConfiguration);

    /// Null before the module has started.
    Profile* DefaultUser();
    void SetDefaultUser(Profile* user) { defaultUser = user; }
    /// The event UserSelected brings the answer.
    void OpenUserSelector(std::uint64_t controllerId, bool allowGuest);
    /// Returns the game's name of an achievement, or null if it is unknown.
    const std::string* GetGameIdentifier(std::string_view platformIdentifier) const;

    void OnNativeMessageReceived(int callbackMethod, std::string_view moduleIdentifier,
                                 const NativeArguments& messageArguments, std::string_view binaryData) override;

private:
    void OnInitFinished(bool success);
    Profile* FindProfile(const std::string& identifier);
    Profile* UpdateProfile(const std::string& identifier, const std::string& userName, std::uint64_t controllerId);

    bool isInitialized = false;
    int receiverIdentifier = 0;
    Profile* defaultUser = nullptr;
    engine::OrderedMap<std::string, std::unique_ptr<Profile>> userProfiles;
};

} // namespace Vask
