/*
 * Starts the platform's services one after the other and then chooses the language. The check of
 * the data files, the user service and the store each get a limited time, so that a silent one
 * cannot block the start. The question to sign in stands between the last two and has no limit, as
 * a person answers it. All this happens once, since a return to the splash skips it.
 */
#include "flow/startup/StartupScene.h"

#include "content/platform/ExpansionFileManager.h"
#include "content/platform/Framework.h"
#include "content/platform/SocialGamingDelegateVask.h"
#include "content/platform/StoreManager.h"
#include "engine/base/Log.h"
#include "engine/base/Preferences.h"
#include "engine/object/Time.h"
#include "flow/game/GlobalController.h"
#include "flow/loading/LevelLoadingHelper.h"
#include "save/statistics/Achievement.h"
#include "save/statistics/AchievementManager.h"
#include "story/text/KeptLocale.h"
#include "story/text/Language.h"

namespace Vask {

namespace {

constexpr char userBlockedSignIn[] = "UserBlockedSignIn";       // the preference not to be asked to sign in again
constexpr double servicePatience = 10;                          // seconds

/// Waits for a user's answer to the question to sign in.
class SignInAnswer : public engine::Living {
public:
    explicit SignInAnswer(UserManager::Profile* profile) : profile(profile) {
        // Registered in the constructor, so the object has to exist before SignIn is called, or an
        // early answer would be missed.
        UserManager::Instance().UserSignIn.Add(this, &SignInAnswer::OnSignIn);
    }
    bool HasCome() const { return hasCome; }

private:
    void OnSignIn(UserManager::Profile* answering, bool success) {
        // The event reports every user, so answers for other profiles must not end the wait.
        if (answering != profile) return;
        hasCome = true;
        if (!success) engine::LogError("SignIn failed");
        // Stores 1 after a failure and 0 after a success. SignIn asks only while the value is 0,
        // so one refusal is remembered over later starts.
        engine::Preferences::SetInt(userBlockedSignIn, !success);
        engine::Preferences::Save();
    }

    UserManager::Profile* profile;
    bool hasCome = false;
};

AchievementConfigurations DescribeAchievements() {
    AchievementConfigurations all;
    for (const Achievement& achievement : AchievementManager::AchievementConfig()) {
        // The platform counts the progress of this achievement, which is for repairs, in percent. So it is complete at 100.
        const bool isPercent = achievement.Identifier == "com.norvi.vask2.masterofengineering";
        // An achievement with 25 steps is registered with 25, and the one counted in percent with
        // 100, whatever its Steps say.
        all[achievement.Identifier] = {achievement.PlatformIdentifier, isPercent ? 100u : std::uint32_t(achievement.Steps)};
    }
    return all;
}

} // namespace

Routine StartupScene::InitBackend() {
    if (sBackToSplash) co_return;
    Framework::Init();
    // Runs as a routine of its own, so that the language is loaded even if a service fails.
    RoutineHandle services = Start(StartServices());
    while (services) co_await NextFrame();
    const std::optional<Locale> kept = KeptLocale();
    Language::Load("Texts/Localize", kept ? *kept : Platform::GetSystemLocale());
    // A language that was wished for goes before both the kept one and the system's.
    if (const auto wish = LevelLoadingHelper::wishes->language) GlobalController::Instance()->ChangeLanguage(*wish, true);
}

Routine StartupScene::StartServices() {
    co_await NextFrame();
    ExpansionFileManager& files = ExpansionFileManager::Instance();
    files.Init();
    Routine check = files.CheckExpansionFiles();
    co_await StartService("The check of the data files", std::move(check));

    // The user manager keeps referring to this delegate after the startup scene is gone, so it
    // must not be a plain local.
    static SocialGamingDelegateVask social;
    UserManager& users = UserManager::Instance();
    users.AvatarReceived.AddUnique(&social, &SocialGamingDelegateVask::OnPlayerAvatarReceived);
    users.UserSelected.AddUnique(&social, &SocialGamingDelegateVask::OnSignIn);
    BackendData customData;
    customData["android.playservices.scope.0"] = "Drive.SCOPE_APPFOLDER";
    // The operation is held in a local until its routine has ended. The same goes for the store
    // below.
    std::shared_ptr<AsyncOp<bool>> userStart = users.InitAsync(DescribeAchievements(), customData);
    Routine startUsers = userStart->Coroutine();
    co_await StartService("The user service", std::move(startUsers));
    co_await SignIn();

    std::shared_ptr<AsyncOp<bool>> storeStart = StoreManager::Instance().InitAsync();
    Routine startStore = storeStart->Coroutine();
    co_await StartService("The store", std::move(startStore));
}

// Starts a service. If it does not answer in time, the game goes on without it.
Routine StartupScene::StartService(const char* name, Routine start) {
    RoutineHandle starting = Start(std::move(start));
    // With a patience of 10, a service started at second 100 is given up at 110.
    const double latest = engine::Time::realTime + servicePatience;
    while (starting && engine::Time::realTime < latest) co_await NextFrame();
    if (!starting) co_return;
    engine::LogError(name, " does not answer");
    // Without this, the late routine would go on beside the steps that follow.
    starting->Stop();
}

// Asks the player to sign in, and waits for the answer without a time limit.
Routine StartupScene::SignIn() {
    UserManager::Profile* user = UserManager::Instance().DefaultUser();
    // Nobody is asked if there is no user, if the user is signed in already, or if an earlier
    // attempt failed.
    if (!user || user->IsSignedIn() || engine::Preferences::GetInt(userBlockedSignIn) != 0) co_return;
    SignInAnswer answer(user);
    user->SignIn();
    while (!answer.HasCome()) co_await NextFrame();
}

} // namespace Vask
