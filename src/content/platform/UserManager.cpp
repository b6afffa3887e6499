/*
 * Keeps a profile for each user that the platform library reports, and passes requests for
 * sign-in, pictures, achievements and statistics on to that library. Init registers the receiver,
 * sends the settings and achievement identifiers, and starts the module. Replies arrive in
 * OnNativeMessageReceived, which finds or updates the profile first and then raises the matching
 * event, so listeners see the new state. Profiles answer from what they already hold where they
 * can, and translate between the game's achievement names and the platform's identifiers through
 * the shared configuration.
 */
#include "content/platform/UserManager.h"

#include "content/platform/NativeLibrary.h"
#include "content/platform/NativeMessageHandler.h"
#include "content/platform/RuntimeSettings.h"
#include "engine/base/Log.h"
#include "engine/base/Static.h"
#include "engine/draw/Texture.h"

namespace Vask {

namespace {

// Native messages carry these values, 0 to 7 in this order, so an entry can't be moved without
// changing what a message means.
enum CallbackMethods {
    CALLBACK_FIRE_ON_INIT_FINISHED,
    CALLBACK_FIRE_ON_USER_SELECTED,
    CALLBACK_FIRE_ON_SIGNIN,
    CALLBACK_FIRE_ON_SIGNOUT,
    CALLBACK_FIRE_ON_AVATAR_RECEIVED,
    CALLBACK_FIRE_ON_ACHIEVEMENTS_RECEIVED,
    CALLBACK_FIRE_ON_ACHIEVEMENTS_UI_CLOSED,
    CALLBACK_FIRE_ON_CONTROLLER_PAIRING_CHANGED,
};

using Text = const char*;
NativeFunction<void(Text key, Text value)> setBackendData("UserManager_setBackendData");
NativeFunction<int(int receiver, const Text* remoteIds, int count)> initModule("UserManager_initModule");
NativeFunction<char**(int* count)> getDefaultUser("UserManager_getDefaultUser");
NativeFunction<void(std::uint64_t controllerId, int allowGuest)> openUserSelector("UserManager_openUserSelector");
NativeFunction<int(Text user)> isSignedIn("UserManager_isSignedIn");
NativeFunction<void(Text user)> signIn("UserManager_signIn");
NativeFunction<void(Text user)> signOut("UserManager_signOut");
NativeFunction<void(Text user)> requestAvatar("UserManager_requestAvatar");
NativeFunction<void(Text user)> requestAchievements("UserManager_requestAchievements");
NativeFunction<void(Text user)> showAchievements("UserManager_showAchievements");
NativeFunction<void(Text user, Text remoteId, std::uint32_t steps, std::uint32_t total)> updateAchievement(
    "UserManager_updateAchievement");
NativeFunction<void(Text user, Text stat, int value)> sendIntegerStat("UserManager_sendIntegerStat");
NativeFunction<void(Text user, Text stat, float value)> sendFloatStat("UserManager_sendFloatStat");
NativeFunction<void(Text user, Text stat, Text value)> sendStringStat("UserManager_sendStringStat");
NativeFunction<void(Text user, Text presence, const Text* tokens, int count)> sendRichPresence(
    "UserManager_sendRichPresence");

} // namespace

UserManager& UserManager::Instance() {
    static engine::Static<UserManager> instance;
    return *instance;
}

std::shared_ptr<AsyncOp<bool>> UserManager::InitAsync(AchievementConfigurations achievementConfiguration,
                                                      BackendData customData) {
    return RuntimeSettings::Platform().InitUserManager(std::move(achievementConfiguration), std::move(customData));
}

void UserManager::Init(const BackendData& backendData, const AchievementConfigurations& achievementConfiguration) {
    // After a successful start, further calls change nothing, not even the configuration. After a
    // failed one the flag is false again, so Init can be repeated.
    if (isInitialized) return;
    AchievementConfiguration = achievementConfiguration;
    receiverIdentifier = NativeMessageHandler::RegisterMessageReceiver(this);
    for (const auto& [key, value] : backendData) setBackendData(key.c_str(), value.c_str());
    std::vector<std::string> remoteIds;
    for (const auto& [name, achievement] : AchievementConfiguration) remoteIds.push_back(achievement.RemoteIdentifier);
    // OnInitFinished takes itself off the event when it runs, so each start has to add it again.
    InitFinished.AddUnique(this, &UserManager::OnInitFinished);
    // The pointers lead into `remoteIds`, which therefore has to live until the call returns. The
    // returned number already sets the flag, and the reply later replaces it with the final
    // outcome.
    isInitialized = initModule(receiverIdentifier, PointersOf(remoteIds).data(), int(remoteIds.size()));
    // Without the platform library no reply would come, so the game sends itself one: the start has failed.
    if (!initModule.Exists())
        NativeMessageHandler::FireNativeCallback(receiverIdentifier, CALLBACK_FIRE_ON_INIT_FINISHED, "", {"0"});
}

void UserManager::OnInitFinished(bool success) {
    InitFinished.Remove(this, &UserManager::OnInitFinished);
    isInitialized = success;
}

UserManager::Profile* UserManager::DefaultUser() {
    // A user set through SetDefaultUser is returned even before the module has started. Otherwise
    // the library is asked only until it has named a user once.
    if (defaultUser || !isInitialized) return defaultUser;
    int count = 0;
    char** texts = getDefaultUser(&count);
    const NativeArguments user = MarshalStringArray(texts, count);
    // The texts are the identifier, the name, and then any controllers. With {"a", "A", "5", "7"},
    // the profile gets controller 5 from UpdateProfile and 7 from the loop. With fewer than two
    // texts there is no user; nothing is stored, so the next call asks again.
    if (user.size() < 2) return nullptr;
    Profile* profile = UpdateProfile(user[0], user[1], user.size() > 2 ? NumberAt<std::uint64_t>(user, 2) : 0);
    for (std::size_t i = 3; profile && i < user.size(); ++i) profile->AddController(NumberAt<std::uint64_t>(user, i));
    return defaultUser = profile;
}

void UserManager::OpenUserSelector(std::uint64_t controllerId, bool allowGuest) {
    // Without a running module no reply would come, so the event is raised at once with no user,
    // and listeners aren't left waiting.
    if (isInitialized) openUserSelector(controllerId, allowGuest);
    else UserSelected(nullptr, 0);
}

// The configuration is keyed by the game's names, so looking up a platform identifier means going
// through all entries. The result points at the key inside the configuration and is not a copy.
const std::string* UserManager::GetGameIdentifier(std::string_view platformIdentifier) const {
    for (const auto& [name, achievement] : AchievementConfiguration)
        if (achievement.RemoteIdentifier == platformIdentifier) return &name;
    return nullptr;
}

// Returns the profile itself and not its place in the map, so the pointer stays good when the map
// grows. An unknown identifier adds nothing.
UserManager::Profile* UserManager::FindProfile(const std::string& identifier) {
    const std::unique_ptr<Profile>* profile = userProfiles.Find(identifier);
    return profile ? profile->get() : nullptr;
}

UserManager::Profile* UserManager::UpdateProfile(const std::string& identifier, const std::string& userName,
                                                 std::uint64_t controllerId) {
    // A user without an identifier or a name gets no profile, and callers pass the null on to
    // their events.
    if (identifier.empty() || userName.empty()) return nullptr;
    // For a new identifier this adds an empty entry, which is filled below. A known profile keeps
    // its name, whatever `userName` says, and only gains the controller.
    std::unique_ptr<Profile>& profile = userProfiles[identifier];
    if (profile) profile->AddController(controllerId);
    else profile = std::make_unique<Profile>(identifier, userName, controllerId);
    return profile.get();
}

void UserManager::OnNativeMessageReceived(int callbackMethod, std::string_view, const NativeArguments& arguments,
                                          std::string_view binaryData) {
    // Most messages begin with the user's identifier. The start message and the pairing message
    // don't, so their cases leave `known` alone.
    Profile* known = arguments.empty() ? nullptr : FindProfile(arguments[0]);
    switch (callbackMethod) {
        case CALLBACK_FIRE_ON_INIT_FINISHED: return InitFinished(!arguments.empty() && TruthAt(arguments, 0));
        case CALLBACK_FIRE_ON_USER_SELECTED: {
            // A selection needs identifier, name and controller; anything shorter is reported as
            // no user selected.
            if (arguments.size() < 3) return UserSelected(nullptr, 0);
            const auto controllerId = NumberAt<std::uint64_t>(arguments, 2);
            return UserSelected(UpdateProfile(arguments[0], arguments[1], controllerId), controllerId);
        }
        case CALLBACK_FIRE_ON_SIGNIN: return UserSignIn(known, TruthAt(arguments, 1));
        case CALLBACK_FIRE_ON_SIGNOUT: return UserSignOut(known, TruthAt(arguments, 1));
        case CALLBACK_FIRE_ON_AVATAR_RECEIVED:
            // The event below is raised even if no picture came, so whoever asked gets an answer.
            // Avatar then keeps what it had.
            if (known && !binaryData.empty() && arguments.size() >= 3)
                known->UpdateAvatar(NumberAt<int>(arguments, 1), NumberAt<int>(arguments, 2), binaryData);
            return AvatarReceived(known);
        case CALLBACK_FIRE_ON_ACHIEVEMENTS_RECEIVED:
            if (known) known->UpdateAchievements(arguments);
            return AchievementsReceived(known);
        case CALLBACK_FIRE_ON_ACHIEVEMENTS_UI_CLOSED:
            if (!known || arguments.size() != 2) return AchievementsUIClosed(nullptr, false);
            return AchievementsUIClosed(known, TruthAt(arguments, 1));
        case CALLBACK_FIRE_ON_CONTROLLER_PAIRING_CHANGED: {
            // The arguments are the controller, then identifier and name of the new user, then
            // those of the previous one. {"5", "b", "B", "a", "A"} gives controller 5 to b and
            // takes it from a. Empty texts for either user make that profile null in the event.
            if (arguments.size() < 5) return;
            const auto controllerId = NumberAt<std::uint64_t>(arguments, 0);
            Profile* newUser = UpdateProfile(arguments[1], arguments[2], controllerId);
            Profile* previousUser = UpdateProfile(arguments[3], arguments[4], 0);
            if (previousUser) previousUser->RemoveController(controllerId);
            return ControllerPairingChanged(controllerId, newUser, previousUser);
        }
    }
}

// ---- a user

UserManager::Profile::Profile(std::string identifier, std::string name, std::uint64_t controllerId)
    : Identifier(std::move(identifier)), Name(std::move(name)) {
    // A profile made with controller 0 starts with an empty list.
    if (controllerId) Controllers.push_back(controllerId);
}

UserManager::Profile::~Profile() = default;

bool UserManager::Profile::IsSignedIn() const { return isSignedIn(Identifier.c_str()); }
void UserManager::Profile::SignIn() { signIn(Identifier.c_str()); }
void UserManager::Profile::SignOut() { signOut(Identifier.c_str()); }

bool UserManager::Profile::IsControllerAssigned(std::uint64_t controllerId) const {
    return std::find(Controllers.begin(), Controllers.end(), controllerId) != Controllers.end();
}

void UserManager::Profile::AddController(std::uint64_t controllerId) {
    // Keeps each controller in the list once, however often the platform reports it.
    if (!IsControllerAssigned(controllerId)) Controllers.push_back(controllerId);
}

void UserManager::Profile::RemoveController(std::uint64_t controllerId) { std::erase(Controllers, controllerId); }

void UserManager::Profile::RequestAvatarImage() {
    // A picture that is already here is announced during this call, so listeners must be added
    // before it.
    if (Avatar) Instance().AvatarReceived(this);
    else requestAvatar(Identifier.c_str());
}

void UserManager::Profile::UpdateAvatar(int width, int height, std::string_view bytes) {
    // The sizes only have to be positive; Decode works from the bytes alone. The old picture is
    // replaced only after the new one has been decoded, so a failure leaves it in place.
    if (width < 1 || height < 1) return;
    std::unique_ptr<engine::Texture> picture = engine::Texture::Decode(bytes, "avatar of " + Name);
    if (!picture) throw std::runtime_error("Failed to create avatar texture!");
    Avatar = std::move(picture);
}

void UserManager::Profile::RequestAchievements() {
    // Once the list exists, the event is raised within this call and the library isn't asked
    // again.
    if (Achievements) return Instance().AchievementsReceived(this);
    // Every configured achievement gets an entry with progress 0 before the request goes out, so
    // those that the reply leaves out can still be found.
    Achievements.emplace();
    for (const auto& [name, achievement] : Instance().AchievementConfiguration)
        (*Achievements)[name].AchievementIdentifier = name;
    requestAchievements(Identifier.c_str());
}

const UserManager::Achievement* UserManager::Profile::GetAchievement(std::string_view gameIdentifier) const {
    // Null means either that there is no list yet or that the name isn't in it.
    return Achievements ? Achievements->Find(gameIdentifier) : nullptr;
}

void UserManager::Profile::UpdateAchievements(const NativeArguments& arguments) {
    if (!Achievements) Achievements.emplace();
    // Entry 0 is the user. From 1 on, each achievement takes three entries: platform identifier,
    // percent, and "true" if it is unlocked.
    for (std::size_t i = 1; i < arguments.size(); i += 3) {
        const auto percent = NumberAt<std::uint32_t>(arguments, i + 1);
        const bool isUnlocked = TextAt(arguments, i + 2) == "true";
        const std::string* name = Instance().GetGameIdentifier(arguments[i]);
        // An identifier that the game doesn't know is skipped, and the rest of the reply is still
        // read.
        if (!name) {
            engine::LogInfo("Unkown Achievement: ", arguments[i]);
            continue;
        }
        // Turns percent into steps, rounded down: 50 percent of 3 steps is 150 / 100 = 1. Dividing
        // first would give 0 for anything below 100 percent.
        const std::uint32_t progress = percent * Instance().AchievementConfiguration[*name].TotalSteps / 100;
        (*Achievements)[*name] = {*name, progress, isUnlocked};
    }
}

// `steps` is the total reached so far, not an addition. With 10 steps in total and a progress of
// 4, a call with 3 is dropped, 7 is stored and sent, and 10 also unlocks the achievement.
void UserManager::Profile::UpdateAchievement(std::string_view gameIdentifier, std::uint32_t steps) {
    const auto* configuration = Instance().AchievementConfiguration.Find(gameIdentifier);
    if (!configuration) return engine::LogInfo("Failed to update Achievement: ", gameIdentifier);
    // Without a list there is nothing to compare with, so the update goes straight to the library.
    // With one, the entry changes here at once, without waiting for a reply.
    if (Achievement* known = Achievements ? Achievements->Find(gameIdentifier) : nullptr) {
        if (known->IsUnlocked || known->Progress >= steps) return;
        known->Progress = steps;
        known->IsUnlocked = steps >= configuration->TotalSteps;
    }
    updateAchievement(Identifier.c_str(), configuration->RemoteIdentifier.c_str(), steps, configuration->TotalSteps);
}

void UserManager::Profile::ShowAchievementUI() { showAchievements(Identifier.c_str()); }

// The type of the value picks the native function: whole number, float or text. A double fits the
// first two equally well and doesn't compile, so callers have to write a float.
void UserManager::Profile::SendStat(const std::string& statIdentifier, int value) {
    sendIntegerStat(Identifier.c_str(), statIdentifier.c_str(), value);
}
void UserManager::Profile::SendStat(const std::string& statIdentifier, float value) {
    sendFloatStat(Identifier.c_str(), statIdentifier.c_str(), value);
}
void UserManager::Profile::SendStat(const std::string& statIdentifier, const std::string& value) {
    sendStringStat(Identifier.c_str(), statIdentifier.c_str(), value.c_str());
}

void UserManager::Profile::SendRichPresence(const std::string& presenceString, const std::vector<std::string>& tokens) {
    // The array of pointers is a temporary that lasts until the call returns, and its texts belong
    // to `tokens`. The count tells the library where the array ends, and is 0 without tokens.
    sendRichPresence(Identifier.c_str(), presenceString.c_str(), PointersOf(tokens).data(), int(tokens.size()));
}

} // namespace Vask
