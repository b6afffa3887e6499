/*
 * Drives the platform services through the messages that a native platform library would send and
 * checks the events, states and log entries that follow. Messages given to NativeMessageHandler
 * wait in a queue until Step() runs a frame, while tests that call a service's
 * OnNativeMessageReceived directly get the effect at once. The fixture starts the Framework, and
 * its Listener turns messages and events into short texts that a test takes and compares in order.
 * The services are shared instances, so a test starts those it needs before it asks for users,
 * permissions or packs.
 */
#include "content/ContentTest.h"

#include "content/platform/ConsoleServices.h"
#include "content/platform/ExpansionFileManager.h"
#include "content/platform/Framework.h"
#include "content/platform/LambdaReceiver.h"
#include "content/platform/NativeMessageHandler.h"
#include "content/platform/PermissionManager.h"
#include "content/platform/RuntimeSettings.h"
#include "content/platform/StoreManager.h"
#include "engine/base/Files.h"
#include "engine/draw/Texture.h"

using namespace Vask;
using engine::LogLevel;

namespace {

/// Writes down the native messages and the events that reach it.
struct Listener : INativeMessageReceiver {
    // One text for each message or event, in order of arrival, so a comparison checks the order as
    // well as the content.
    std::vector<std::string> heard;

    // Joins the number, module, arguments and data into one text: method 1 from module "M" with
    // the arguments "a", "" and "b" and the data "bytes" becomes "1M,a,,b+bytes". An empty
    // argument still leaves its comma, so it can be told from a missing one.
    void OnNativeMessageReceived(int method, std::string_view module, const NativeArguments& arguments,
                                 std::string_view data) override {
        std::string line = engine::ToText(method, module);
        for (const std::string& argument : arguments) line += "," + argument;
        heard.push_back(line + (data.empty() ? "" : engine::ToText("+", data)));
        // Compares the text without the data, so only a message 13 with neither module nor
        // arguments throws; "13M" does not. The text is stored before the throw and therefore
        // shows up in the list too.
        if (line == "13") throw std::runtime_error("bad luck");
        // Sends a new message while the queue is being delivered, which shows whether it still
        // arrives in the same frame or in the next.
        if (line == "7") NativeMessageHandler::FireNativeCallback(id, 8, "");
    }
    void OnUser(UserManager::Profile* user, bool success) {
        heard.push_back((user ? user->Name : "nobody") + (success ? " yes" : " no"));
    }
    void OnController(UserManager::Profile* user, std::uint64_t controller) {
        heard.push_back(engine::ToText(user ? user->Name : "nobody", controller));
    }
    void OnProfile(UserManager::Profile* user) { heard.push_back(user ? user->Name : "nobody"); }
    void OnDone(bool success) { heard.push_back(success ? "yes" : "no"); }

    // Empties the list as it returns it, so the next check sees just what came since this one.
    std::vector<std::string> Take() { return std::exchange(heard, {}); }
    // The number under which messages find this listener. It is given out during construction, so
    // tests must read it from here and not assume a value.
    const int id = NativeMessageHandler::RegisterMessageReceiver(this);
};
using Heard = std::vector<std::string>;

class PlatformTest : public ContentTest {
protected:
    // Runs after the members below are set, so the listener is already registered and the
    // UserManager instance already fetched when the Framework starts.
    PlatformTest() { Framework::Init(); }

    /// Answers as the platform library would, without the library.
    void Reply(int method, NativeArguments arguments, std::string data = {}) {
        // Goes around the queue, so the reply is handled before this returns and an exception from
        // the handler reaches the test.
        UserManager::Instance().OnNativeMessageReceived(method, "", arguments, data);
    }
    void StartUsers() {
        // Each achievement has a local name, the name used in replies and the progress that
        // unlocks it: "hunter" needs 10, "pilot" 1. The frame afterwards lets the answer to the
        // start arrive, and then there is a default user.
        users.Init({}, {{"hunter", {"remote.hunter", 10}}, {"pilot", {"remote.pilot", 1}}});
        Step();
    }

    UserManager& users = UserManager::Instance();
    Listener listener;
};

// Passes pointers and lengths as native code does. The module is "M!" with a length of 1, so "M"
// alone may arrive. The count is separate from the block so that a test can let the two contradict
// each other.
void Receive(int receiver, int method, std::string_view block, int count, std::string_view data = {}) {
    NativeMessageHandler::ReceiveNativeMessage(receiver, method, "M!", 1, block.data(), int(block.size()), count,
                                               data.data(), int(data.size()));
}

} // namespace

TEST_F(PlatformTest, RepliesReachTheirReceiversInTheNextFrame) {
    using namespace std::string_view_literals;
    // The sv suffix keeps the zeros inside the text. Each argument ends with a zero, so these five
    // bytes hold "a", an empty argument and "b".
    Receive(listener.id, 1, "a\0\0b\0"sv, 3, "bytes");
    // The last argument lacks its closing zero and arrives empty, not as "cut". In the next
    // message the count of 2 decides, and the surplus argument is dropped.
    Receive(listener.id, 2, "a\0cut"sv, 2);
    Receive(listener.id, 3, "a\0b\0surplus\0"sv, 2);
    Receive(listener.id, 4, ""sv, 0);
    Receive(listener.id, 13, "x\0"sv, 0);
    // Null pointers with positive lengths count as empty, so this arrives as plain "13" and makes
    // the listener throw. The exception is logged with receiver and method, and message 7 behind
    // it is still delivered.
    NativeMessageHandler::ReceiveNativeMessage(listener.id, 13, nullptr, 5, nullptr, 5, 5, nullptr, 5);
    // Neither 0 nor 9999 is the listener's number, so nothing of these two may appear in its list.
    Receive(0, 5, "a\0"sv, 1);
    Receive(9999, 5, "a\0"sv, 1);
    // Negative counts and lengths mean that there is nothing, so this arrives as "7".
    NativeMessageHandler::ReceiveNativeMessage(listener.id, 7, nullptr, 0, "a", 1, -1, nullptr, -1);
    EXPECT_TRUE(listener.heard.empty());
    Step();
    EXPECT_EQ(listener.Take(), (Heard{"1M,a,,b+bytes", "2M,a,", "3M,a,b", "4M", "13M", "13", "7"}));
    EXPECT_TRUE(log.Has(LogLevel::Error, engine::ToText("Failed to process message (", listener.id, "/13): bad luck")));
    // The 8 was sent during the last delivery and so had to wait for this frame.
    Step();
    EXPECT_EQ(listener.Take(), Heard{"8"});

    // Removes the entry about message 13, since the errors are counted below.
    log.Clear();
    // Two billion arguments cannot lie in a block of two bytes. This message and the next, whose
    // block length is just as large, are each refused with one error and not delivered.
    Receive(listener.id, 1, "a\0"sv, 2'000'000'000);
    NativeMessageHandler::ReceiveNativeMessage(listener.id, 1, nullptr, 0, "a", 2'000'000'000, 1, nullptr, 0);
    Step();
    EXPECT_TRUE(listener.heard.empty());
    EXPECT_EQ(log.Count(LogLevel::Error), 2);
}

TEST_F(PlatformTest, FunctionsCanReceiveOnceOrAlways) {
    int once = 0, always = 0;
    // The number returned here serves as the method number of messages to the one receiver that
    // all functions share. The last argument decides whether the function is dropped after its
    // first call.
    const int first =
        LambdaReceiver::Instance().CreateReceiver([&](const NativeArguments&, std::string_view) { ++once; }, true);
    const int second =
        LambdaReceiver::Instance().CreateReceiver([&](const NativeArguments&, std::string_view) { ++always; }, false);
    // Each function is addressed twice, but the first is gone by its second message. The number 77
    // belongs to neither, and its message must do no harm.
    for (int method : {first, second, first, second, 77})
        NativeMessageHandler::FireNativeCallback(LambdaReceiver::Instance().GetReceiverId(), method, "");
    Step();
    EXPECT_EQ(once, 1);
    EXPECT_EQ(always, 2);
}

TEST_F(PlatformTest, TheFrameworkStartsOnceAndOutlastsScenes) {
    engine::SceneObject* object = Framework::GetGameObject();
    Framework::Init();
    // Inactive objects are searched too, so a second framework object could not hide by being
    // switched off.
    EXPECT_EQ(engine::FindAllAnywhere<FrameworkObject>(engine::WithInactive).size(), 1u);
    EXPECT_EQ(Framework::GetGameObject(), object);

    // Language and country may be parted by "_" or "-", and what follows the dot is ignored.
    // Without a country, as in "fr", the country becomes "US".
    const std::pair<const char*, Locale> cases[] = {
        {"de_DE", {"de", "DE"}}, {"pt-BR.UTF-8", {"pt", "BR"}}, {"fr", {"fr", "US"}}, {"", {"en", "US"}}};
    for (const auto& [text, expected] : cases) EXPECT_EQ(Locale(std::string_view(text)), expected) << text;
    // The language depends on the machine that runs the test, so only the length of its code can
    // be checked.
    EXPECT_EQ(Platform::GetSystemLocale().LanguageCode.size(), 2u);
}

TEST_F(PlatformTest, TheStoreKnowsWhatLiesInItsFolder) {
    StoreManager& store = StoreManager::Instance();
    const auto start = store.InitAsync();
    Run(start->Coroutine());
    Step(2);
    ASSERT_TRUE(start->IsDone());
    EXPECT_TRUE(start->Result);

    using enum DLCInstallationType;
    const std::string pack = (folder / "AssetBundles/AircraftPack01").string();
    // Loads the pack and returns what the callback reported. The callback writes to a local
    // variable, so the load has to end within the two frames stepped here. The second load shows
    // that a callback may be left out.
    auto load = [&] {
        std::string result;
        Run(store.LoadDlcAsync(DLC::AIRCRAFTPACK01, [&](const std::string& identifier, bool success) {
            result = identifier + (success ? " yes" : " no");
        }));
        Run(store.LoadDlcAsync(DLC::AXIS_DLC));
        Step(2);
        return result;
    };
    EXPECT_EQ(store.GetDlcInstallState(DLC::AXIS_DLC, ANY), DlcInstallState::INSTALLED);
    EXPECT_EQ(store.GetDlcInstallState(DLC::AIRCRAFTPACK01, ANY), DlcInstallState::NOT_INSTALLED);
    EXPECT_FALSE(store.GetDlcDataPath(DLC::AIRCRAFTPACK01, ANY));
    EXPECT_EQ(load(), "AIRCRAFTPACK01 no");

    // A file in the pack's folder is enough for the pack to count as installed. It is found under
    // ANY but not under PREINSTALLED, because the requested type narrows the search.
    engine::WriteFileWhole(pack + "/bundle", "x");
    Step();
    EXPECT_EQ(store.GetDlcInstallState(DLC::AIRCRAFTPACK01, ANY), DlcInstallState::INSTALLED);
    EXPECT_EQ(store.GetDlcInstallState(DLC::AIRCRAFTPACK01, PREINSTALLED), DlcInstallState::NOT_INSTALLED);
    EXPECT_EQ(store.GetDlcDataPath(DLC::AIRCRAFTPACK01, ANY), pack);
    EXPECT_EQ(load(), "AIRCRAFTPACK01 yes");
    EXPECT_EQ(store.GetDlcLoadState("AIRCRAFTPACK01"), DlcLoadState::LOADED);
    // 7 is not among the installation types, and such a value is answered with an exception
    // instead of a state.
    EXPECT_THROW(store.GetDlcInstallState(DLC::AXIS_DLC, DLCInstallationType(7)), std::exception);

    // OpenStoreDlc takes the user by reference, so there must be a default user before the pointer
    // is dereferenced.
    StartUsers();
    store.StoreClosed.Add(&listener, &Listener::OnDone);
    store.OpenStoreDlc(DLC::AXIS_DLC, *users.DefaultUser());
    Step();
    EXPECT_EQ(listener.Take(), Heard{"no"}) << "nothing is sold here";
    store.OnNativeMessageReceived(4, "", {}, "");
    EXPECT_TRUE(log.Has(LogLevel::Error, "Unknown Callback Method: 4"));
}

TEST_F(PlatformTest, APlayerSignsInWithPictureAndAchievements) {
    users.UserSelected.Add(&listener, &Listener::OnController);
    users.UserSignIn.Add(&listener, &Listener::OnUser);
    users.UserSignOut.Add(&listener, &Listener::OnUser);
    users.AvatarReceived.Add(&listener, &Listener::OnProfile);
    users.AchievementsReceived.Add(&listener, &Listener::OnProfile);
    EXPECT_FALSE(users.DefaultUser());
    // Before the users are started there is nobody to select. The event comes at once, without a
    // frame, and carries no user and controller 0.
    users.OpenUserSelector(5, false);
    EXPECT_EQ(listener.Take(), Heard{"nobody0"});

    StartUsers();
    UserManager::Profile* player = users.DefaultUser();
    ASSERT_TRUE(player);
    EXPECT_TRUE(player->Controllers.empty());
    // Three requests in the same frame are answered together in the next one, in the order in
    // which they were made.
    users.OpenUserSelector(5, false);
    player->SignOut();
    player->SignIn();
    Step();
    EXPECT_EQ(listener.Take(), (Heard{"Player5", "Player no", "Player yes"}));
    EXPECT_TRUE(player->IsSignedIn());
    EXPECT_TRUE(player->IsControllerAssigned(5));

    // There is no picture file yet. The event is still raised, but Avatar stays null, so a handler
    // must check it. That is why two requests give two entries below.
    player->RequestAvatarImage();
    Step();
    EXPECT_FALSE(player->Avatar);
    engine::CreateFolder((folder / "Users").string());
    engine::WriteFileWhole((folder / "Users/avatar.png").string(),
                           engine::Picture{3, 2, std::vector<engine::Pixel>(6)}.ToPng());
    player->RequestAvatarImage();
    Step();
    ASSERT_TRUE(player->Avatar);
    EXPECT_EQ(player->Avatar->Width(), 3);
    EXPECT_EQ(listener.Take(), (Heard{"Player", "Player"}));

    // The goal of "hunter" is 10, so 4 leaves it locked, while 1 is all that "pilot" needs. An
    // unknown name is logged and changes nothing else.
    player->UpdateAchievement("hunter", 4);
    player->UpdateAchievement("pilot", 1);
    player->UpdateAchievement("unknown", 1);
    EXPECT_TRUE(log.Has(LogLevel::Info, "Failed to update Achievement: unknown"));
    player->RequestAchievements();
    Step();
    EXPECT_EQ(player->GetAchievement("hunter")->Progress, 4u);
    EXPECT_FALSE(player->GetAchievement("hunter")->IsUnlocked);
    EXPECT_TRUE(player->GetAchievement("pilot")->IsUnlocked);
    // Progress does not go back: the 3 is ignored because 4 has been reached.
    player->UpdateAchievement("hunter", 3);
    EXPECT_EQ(player->GetAchievement("hunter")->Progress, 4u);
    // Reaching the goal unlocks the achievement at once, before any reply.
    player->UpdateAchievement("hunter", 10);
    EXPECT_TRUE(player->GetAchievement("hunter")->IsUnlocked);
    Step();

    // The achievements are in a file, so the next run of the game has them.
    EXPECT_EQ(engine::ReadFile((folder / "data/achievements.txt").string()), "remote.hunter 10 10\nremote.pilot 1 1\n");
}

TEST_F(PlatformTest, RepliesAboutUsersMayBeShortOrWrong) {
    users.AvatarReceived.Add(&listener, &Listener::OnProfile);
    users.AchievementsUIClosed.Add(&listener, &Listener::OnUser);
    StartUsers();
    UserManager::Profile* player = users.DefaultUser();
    ASSERT_TRUE(player);

    // After the user come groups of three values for each achievement. 33 is a percentage of the
    // goal: 33 percent of 10 is 3.3, kept as 3. An achievement that was not set up is logged and
    // skipped.
    Reply(5, {"local", "remote.hunter", "33", "True", "remote.other", "1", "true"});
    EXPECT_EQ(player->GetAchievement("hunter")->Progress, 3u);
    EXPECT_FALSE(player->GetAchievement("hunter")->IsUnlocked);
    EXPECT_TRUE(log.Has(LogLevel::Info, "Unkown Achievement: remote.other"));
    // A progress that is no number, a group cut short and a reply 2 with too few values all throw.
    EXPECT_THROW(Reply(5, {"local", "remote.hunter", "a third", "true"}), std::exception);
    EXPECT_THROW(Reply(5, {"local", "remote.hunter"}), std::exception);
    EXPECT_THROW(Reply(2, {"local"}), std::exception);

    // The ten bytes of text do not make a picture of 2 by 2. With a width of 0, as in the next
    // reply, the data is not read and the event comes without a picture.
    EXPECT_THROW(Reply(4, {"local", "2", "2"}, "no picture"), std::exception);
    EXPECT_FALSE(player->Avatar);
    Reply(4, {"local", "0", "2"}, "no picture");
    // Without a user the event is still raised, with null. The list below therefore has "nobody"
    // after "Player", and no entry for the reply that threw.
    Reply(4, {});
    Reply(6, {"local", "maybe"});
    // One value too many makes the whole reply count as nobody and no success, although the user
    // is named.
    Reply(6, {"local", "1", "1"});
    EXPECT_EQ(listener.Take(), (Heard{"Player", "nobody", "Player no", "nobody no"}));

    // The controller is followed by its new user and then its former one, each as identifier and
    // name. This reply lacks the last name and assigns nothing. The two complete ones give
    // controller 7 to "local" and take it away again.
    Reply(7, {"7", "u2", "Second", "local"});
    EXPECT_FALSE(player->IsControllerAssigned(7));
    Reply(7, {"7", "local", "Player", "u2", "Second"});
    EXPECT_TRUE(player->IsControllerAssigned(7));
    Reply(7, {"7", "u2", "Second", "local", "Player"});
    EXPECT_FALSE(player->IsControllerAssigned(7));
}

TEST_F(PlatformTest, ExpansionFilesAndPermissionsAreAnswered) {
    ExpansionFileManager& files = ExpansionFileManager::Instance();
    files.Init();
    // The second check starts while this one is still waiting and is turned away with a warning. A
    // handle is false once its routine has ended.
    const engine::RoutineHandle check = Run(files.CheckExpansionFiles());
    files.CheckExpansionFiles([] {});
    EXPECT_TRUE(log.Has(LogLevel::Warning, "Check already running!"));
    Step(2);
    EXPECT_FALSE(check);
    // The check is over by now, so a late reply finds nobody who waits for it.
    files.OnNativeMessageReceived(0, "", {}, "");
    EXPECT_TRUE(log.Has(LogLevel::Error, "no handler found"));

    PermissionManager& permissions = PermissionManager::Instance();
    permissions.Init();
    EXPECT_TRUE(permissions.CheckPermission(PermissionManager::READ_STORAGE));
    std::string answer;
    // Grants without a value mean that the request failed and give "none". Otherwise each
    // permission is cut to its last part, with "+" for granted and "-" for refused.
    auto note = [&](const PermissionManager::Grants& grants) {
        answer += grants ? "" : "none";
        if (grants)
            for (const auto& [name, isGranted] : *grants) answer += name.substr(name.rfind('.')) + (isGranted ? "+" : "-");
    };
    permissions.RequestPermissions({PermissionManager::WRITE_STORAGE, "android.permission.CAMERA"}, note);
    Step();
    EXPECT_EQ(std::exchange(answer, ""), ".WRITE_EXTERNAL_STORAGE+.CAMERA-");

    struct Case {
        NativeArguments arguments;      // of the reply, after the number of the request
        const char* message;
    };
    // The first value is the number of permissions, and a name and an answer must follow for each.
    // "2" with one pair, "1" with half a pair and four billion with none are all invalid.
    const Case broken[] = {{{}, "Failed to get array length"},
                           {{"many"}, "Failed to get array length"},
                           {{"2", "a", "1"}, "Invalid array length"},
                           {{"1", "a"}, "Invalid array length"},
                           {{"4000000000"}, "Invalid array length"}};
    // Requests are numbered from 0, and the one above took that number. The count must keep step
    // with the calls of RequestPermissions in the loop, or the replies would not find their
    // requests.
    int request = 1;
    for (const Case& each : broken) {
        permissions.RequestPermissions({}, note);
        NativeArguments arguments = each.arguments;
        arguments.insert(arguments.begin(), std::to_string(request++));
        // A broken reply still ends its request: the function is called with no grants, so the
        // asker is not left waiting.
        permissions.OnNativeMessageReceived(0, "", arguments, "");
        EXPECT_EQ(std::exchange(answer, ""), "none") << each.message;
        EXPECT_TRUE(log.Has(LogLevel::Error, each.message));
        // Several cases expect the same message, so an entry left over from one could satisfy the
        // next.
        log.Clear();
    }
    // "first" is no number, 99 was not given out, and the last reply has no number at all. Each
    // gives one error and calls no function.
    for (const char* id : {"first", "99"}) permissions.OnNativeMessageReceived(0, "", {id, "0"}, "");
    permissions.OnNativeMessageReceived(0, "", {}, "");
    EXPECT_EQ(log.Count(LogLevel::Error), 3);
    EXPECT_EQ(answer, "");
}

TEST_F(PlatformTest, ThePlatformTellsTheServicesWhatTheyNeed) {
    BackendData data;
    RuntimeSettings::Platform().SetUserManagerBackendData(data);
    EXPECT_EQ(data, (BackendData{{"android.playservices.enable", "1"}}));
    engine::DestroyNow(Framework::GetGameObject());     // so that only the test answers, not the library
    const auto start = users.InitAsync({}, {{"android.playservices.scope.0", "Drive.SCOPE_APPFOLDER"}});
    Run(start->Coroutine());
    // Reply 0 answers the start, and "0" says that it failed. The operation then ends with a false
    // result instead of waiting on.
    Reply(0, {"0"});
    Step();
    EXPECT_TRUE(start->IsDone());
    EXPECT_FALSE(start->Result) << "a failed start is reported";
    EXPECT_FALSE(users.DefaultUser());
}

TEST_F(PlatformTest, ConsoleServicesAreThereAndDoNothing) {
    Make("ForOneConsole")->Add<XboxOnlyComponent>();
    EXPECT_TRUE(engine::FindObject("ForOneConsole"));
    // The object exists until the next frame and is then removed as a whole, not just its
    // component.
    Step();
    EXPECT_FALSE(engine::FindObject("ForOneConsole"));
    EXPECT_THROW(XboxSavegameManager::Save("bytes"), std::runtime_error);
    // GetLocale maps regional variants to one locale for each language, while GetLanguageCode
    // keeps the region. A language without a locale and a value outside the list both give
    // nullopt.
    EXPECT_EQ(PS4Language::GetLocale(PS4Locale::ENGLISH_GB), Locale("en", "US"));
    EXPECT_EQ(PS4Language::GetLocale(PS4Locale::FRENCH_CA), Locale("fr", "FR"));
    EXPECT_EQ(PS4Language::GetLocale(PS4Locale::POLISH), std::nullopt);
    EXPECT_EQ(PS4Language::GetLanguageCode(PS4Locale::FRENCH_CA), "fr-CA");
    EXPECT_EQ(PS4Language::GetLanguageCode(PS4Locale(-1)), std::nullopt);
}
