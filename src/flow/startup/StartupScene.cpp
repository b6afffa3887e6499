/*
 * Runs the loading half of the startup as a table of steps, from the platform's services over
 * bundles, records and sounds to the scenes of the menu and the title. OnCreate starts this
 * routine and the presentation side by side, and they meet only through flags: a step's flag is
 * set when it has ended, and barrier steps poll the flags of the other side. The order of the
 * table matters, since later steps use the bundles, profile and records that earlier ones have
 * loaded. After the last step the component's object destroys itself.
 */
#include "flow/startup/StartupScene.h"

#include "audio/DSGTimeLimiter.h"
#include "audio/SfxBackgroundLoader.h"
#include "audio/SoundFxHandler.h"
#include "content/DLCUtil.h"
#include "content/DlcChangeManager.h"
#include "content/EssentialContent.h"
#include "content/ResourceUtil.h"
#include "content/platform/StoreManager.h"
#include "core/ScreenShapes.h"
#include "core/VaskUtil.h"
#include "database/DatabaseLoadingHelper.h"
#include "engine/base/Application.h"
#include "engine/base/Log.h"
#include "engine/content/Loading.h"
#include "engine/object/Fields.h"
#include "flow/game/GlobalController.h"
#include "flow/loading/GlobalFadeOverlay.h"
#include "flow/loading/LoadingScreen.h"
#include "flow/startup/MainMenuAircraft.h"
#include "frontend/demo/DemoMainMenuController.h"
#include "frontend/hub/MainMenuController.h"
#include "frontend/options/ResolutionInfo.h"
#include "frontend/skins/CampaignSpriteDictionary.h"
#include "save/profile/SaveIcon.h"
#include "save/profile/UserProfile.h"
#include "save/statistics/AchievementManager.h"
#include "story/text/NorviLocalize.h"

namespace Vask {

FIELDS(StartupScene, Component, savegameHint, continueField, saveIcon, logoObj, backgroundImage, startupText, savegameHintDelay,
       delayBeforeLogo, logoFadeInDuration, logoStayDuration, logoFadeOutDuration, delayAfterLogo)

const StartupScene::Step StartupScene::loadingSteps[] = {
    {&StartupScene::InitBackend},
    {&StartupScene::CheckForSavegameHint, &StartupScene::savegameChecked},
    {&StartupScene::LogoBarrier},
    {&StartupScene::LoadDLCs},
    {&StartupScene::LoadResources},
    {&StartupScene::LoadMasterDSGs},
    {&StartupScene::LoadPlaylists},
    {&StartupScene::LoadDatabaseLoadingHelper},
    {&StartupScene::LoadSavegame, &StartupScene::savegameLoaded},
    {&StartupScene::LoadAchievementManager},
    {&StartupScene::LoadRecords<DatabaseItemType::AIRCRAFTDATA>},
    {&StartupScene::LoadRecords<DatabaseItemType::CHARACTERDATA>},
    {&StartupScene::LoadRecords<DatabaseItemType::LEVELDATA>},
    {&StartupScene::LoadRecords<DatabaseItemType::PILOTCLASSDATA>},
    {&StartupScene::LoadRecords<DatabaseItemType::PILOTSKILLDATA>},
    {&StartupScene::LoadRecords<DatabaseItemType::EVENTOBJECTDATA>},
    {&StartupScene::LoadSpriteSwapper},
    {&StartupScene::LoadLoadingScreen},
    {&StartupScene::FinishAudioLoading},
    {&StartupScene::WaitForSoundLoadingCompletion},
    {&StartupScene::LoadMainMenu},
    {&StartupScene::InstantiateMainMenuAircraft},
    {&StartupScene::LoadSplashScene, &StartupScene::splashLoaded},
    {&StartupScene::MainMenuBarrier},
    {&StartupScene::StartMainMenu},
};

void StartupScene::OnCreate() {
    engine::Time::timeScale = 1;
    if (backgroundImage) backgroundImage->SetActive(false);
    GlobalController::Instance()->StartWithSplashMenu = true;
    GlobalController::SetAsyncLoadTimeLimit(100);
    // Static, because the sound bank is given a pointer to it, and this component is destroyed
    // once the menu runs.
    static DSGTimeLimiter limiter;
    engine::SoundBank::SetLimiter(&limiter);
    Start(LoadGame());
    Start(GUIRoutine());
}

Routine StartupScene::LoadGame() {
    co_await RunSteps(loadingSteps);
    // The presentation runs on this same object. MainMenuBarrier holds the loading back until the
    // title is over, so the object is not destroyed in the middle of it.
    engine::Destroy(object);
}

// Runs the steps one after the other. If a step fails, the next ones run all the same, so that the game still starts.
Routine StartupScene::RunSteps(std::span<const Step> steps) {
    for (const Step& step : steps) {
        // Each step gets a routine of its own, and the handle turns false when that routine ends,
        // in whatever way. So the flag below is set after a failure too, and the other side does
        // not wait forever.
        RoutineHandle running = Start((this->*step.run)());
        while (running) co_await NextFrame();
        if (step.done) this->*step.done = true;
    }
}

Routine StartupScene::CheckForSavegameHint() {
    // Ending early is enough here: RunSteps still sets savegameChecked, which GoBlack waits for.
    if (sBackToSplash) co_return;
    std::shared_ptr<AsyncOp<bool>> exists = UserProfile::Instance()->SavegameExists(0);
    co_await exists->Coroutine();
}

Routine StartupScene::LogoBarrier() {
    while (!logosFinished) co_await NextFrame();
    // Kept in a member, because the block has to outlast this step. MainMenuBarrier releases it.
    // The wait above ends only when the background image has faded in, so the steps from here on
    // load behind that image and not during the logo.
    hurry = engine::Loading::Hurry();
}

Routine StartupScene::LoadDLCs() {
    LeaveOutDamaged();
    StoreManager& store = StoreManager::Instance();
    for (DLC dlc : DLCUtil::DLCs(false)) {
        // DLCs that came with the game need no loading here. Of the others, only those that are
        // installed and not yet loaded are loaded, one at a time, so a second start finds them
        // loaded and passes on.
        if (DLCUtil::IsDLCInstalled(dlc, DLCInstallationType::PREINSTALLED)) continue;
        const bool isInstalled = store.GetDlcInstallState(dlc, DLCInstallationType::DOWNLOADED) == DlcInstallState::INSTALLED;
        const DlcLoadState loadState = store.GetDlcLoadState(StoreManager::DlcToIdentifier(dlc));
        if (isInstalled && loadState == DlcLoadState::NOT_LOADED) co_await store.LoadDlcAsync(dlc);
        if (!isInstalled && loadState == DlcLoadState::LOADED) engine::LogError("Need to unload DLCs");
    }
    if (Ref watcher = DlcChangeManager::Instance()) watcher->Initialize();
}

Routine StartupScene::LoadResources() {
    Ref bundles = AssetBundleManager::Instance();
    bundles->LoadResourceBundles();
    Ref global = GlobalController::Instance();
    // May switch to another resolution. This has to come first, because the shape of the screen decides which scenes are loaded.
    ResolutionInfo::AvailableResolutions();
    global->isTabletVersion = IsTabletScreen();
    // On a tablet, for example, the second name becomes "basegame_assets_scenes_mainmenu_tablet".
    // The first bundle is the same for both shapes.
    const std::string form = global->isTabletVersion ? "_tablet" : "_phone";
    const std::string names[] = {"basegame_assets_scenes", "basegame_assets_scenes_mainmenu" + form, "basegame_assets_scenes_game" + form};
    for (const std::string& name : names) co_await bundles->LoadAssetBundleAsync(name, AssetBundleLifecycleMode::MANUAL, false);
}

// Starts to load the master banks of sounds. They load beside the next steps.
Routine StartupScene::LoadMasterDSGs() {
    // The step ends at once and leaves its routine in audioOperations, where FinishAudioLoading
    // picks it up.
    if (Ref sounds = SoundFxHandler::Instance()) audioOperations.push_back(sounds->LoadMasterDSGs(false));
    co_return;
}

Routine StartupScene::LoadPlaylists() {
    if (Ref sounds = SoundFxHandler::Instance()) audioOperations.push_back(sounds->LoadPlaylists(false));
    co_return;
}

Routine StartupScene::LoadDatabaseLoadingHelper() {
    DatabaseLoadingHelper::Instance()->Initialize(true);
    // The flag is static and so outlives this component: a return to the splash does not load the
    // global data again. It is set only after the load, so a load that fails is tried again at the
    // next start.
    if (s_GlobalDataLoaded) co_return;
    co_await LoadRecords<DatabaseItemType::GLOBALDATA>();
    s_GlobalDataLoaded = true;
}

Routine StartupScene::LoadSavegame() {
    co_await UserProfile::Instance()->InitializeUserProfile();
    if (startupText) startupText->SetMakro();       // in the language of the profile
}

Routine StartupScene::LoadAchievementManager() {
    co_await NextFrame();
    if (Ref achievements = AchievementManager::Instance()) achievements->Initialize();
}

template<DatabaseItemType kind>
Routine StartupScene::LoadRecords() {
    // Reset before the request, because the callback may come while LoadAssetsOfType is still
    // running. The one flag serves all kinds of records, so two of these routines must not run at
    // the same time.
    loadingComplete = false;
    DatabaseLoadingHelper::Instance()->LoadAssetsOfType(kind, {this, &StartupScene::OnLoadingComplete});
    while (!loadingComplete) co_await NextFrame();
}

Routine StartupScene::LoadSpriteSwapper() {
    Ref global = GlobalController::Instance();
    // The dictionary stays with the GlobalController, so it is loaded once, and only for players
    // who have this DLC.
    if (!global->swapperDictionary && DLCUtil::IsDLCInstalled(DLC::AXIS_DLC))
        global->swapperDictionary = ResourceUtil::LoadResourceAsset<CampaignSpriteDictionary>(VaskUtil::SpriteSwapperDictionaryPath);
    co_return;
}

// Loads a scene beside those that are open, and ends the game with a message if it is not there
// afterwards. The name is taken by value, because the routine goes on after its caller has
// returned: a reference to the temporary string from LoadMainMenu would dangle.
static Routine LoadEssentialScene(std::string name) {
    std::shared_ptr<engine::AsyncOp> loading = ResourceUtil::LoadSceneAsync(name, engine::Scenes::Beside);
    co_await loading;
    if (!engine::Scene::Find(name)) engine::Application::Fail("The scene " + name + " is missing. Please install the game again.");
}

Routine StartupScene::LoadLoadingScreen() {
    Routine loading = LoadEssentialScene("LoadingScene");
    co_await std::move(loading);
    co_await NextFrame();
    LoadingScreen::Instance()->HideLoadingScreen();
}

Routine StartupScene::FinishAudioLoading() {
    // Waits for the banks in the order in which they were added. Those that are done already cost
    // no time. InitAsync comes after them, when the sounds' own loading is over.
    for (Routine& operation : audioOperations) co_await std::move(operation);
    if (Ref sounds = SoundFxHandler::Instance()) co_await sounds->InitAsync();
}

Routine StartupScene::WaitForSoundLoadingCompletion() {
    Ref sounds = engine::FindAnywhere<SfxBackgroundLoader>();
    // Without a loader there is nothing to wait for, and the loop below would have no object to
    // ask.
    if (!sounds) co_return;
    sounds->StartCounting();
    while (!sounds->AllClipsLoaded) co_await NextFrame();
}

// Not a coroutine itself: it hands on the routine of the helper, which RunSteps then starts like
// any other step.
Routine StartupScene::LoadMainMenu() { return LoadEssentialScene(LoadingScreen::MainMenuSceneName()); }

// The qualification is needed. Without it the name would find this method, which would call itself
// without end.
Routine StartupScene::InstantiateMainMenuAircraft() { return Vask::InstantiateMainMenuAircraft(); }

Routine StartupScene::LoadSplashScene() { return LoadEssentialScene("SplashScene"); }

Routine StartupScene::MainMenuBarrier() {
    // Released before the wait, because the loading is done and the title may still be playing.
    // Kept longer, the block would cover the film as well.
    hurry.Release();
    while (!readyForMainMenu) co_await NextFrame();
}

Routine StartupScene::StartMainMenu() {
    if (Ref menu = MainMenuController::Instance()) menu->StartMainMenu();
    else if (Ref demo = DemoMainMenuController::Instance()) demo->StartMainMenu();
    // The overlay is black if the player has skipped the title's film.
    if (GlobalController::Instance()->globalFadeOverlay->IsFadedIn(true)) co_await FadeOverlayOut(1);
}

} // namespace Vask
