/*
 * Decides how the game scene starts and, if the menu wasn't used, does the menu's work itself.
 * OnCreate leaves the setup to the loading screen when the run came from the main menu. Otherwise
 * OpenDirectly first creates a GlobalController if there is none, starts the platform services,
 * loads the records and picks level, profile, players and difficulty. StartFromGameScene then runs
 * the loading steps with time paused. The level is handed over through levelDataToLoad in
 * GlobalController.
 */
#include "flow/game/GameController.h"

#include "audio/SoundFxHandler.h"
#include "content/DLCUtil.h"
#include "content/ResourceUtil.h"
#include "content/platform/Framework.h"
#include "content/platform/SocialGamingDelegateVask.h"
#include "content/platform/StoreManager.h"
#include "core/VaskUtil.h"
#include "core/time/VaskTime.h"
#include "core/types/GameConstants.h"
#include "database/DatabaseLoadingHelper.h"
#include "database/levels/LevelData.h"
#include "engine/base/Log.h"
#include "engine/content/Holdings.h"
#include "engine/draw/Camera.h"
#include "engine/sound/AudioSource.h"
#include "flow/game/GlobalController.h"
#include "flow/loading/GlobalFadeOverlay.h"
#include "flow/loading/LevelLoading.h"
#include "flow/loading/LevelLoadingHelper.h"
#include "frontend/skins/CampaignSpriteDictionary.h"
#include "hud/devices/HardwareProfileHelper.h"
#include "input/PlayerInput.h"
#include "save/profile/CurrentProfile.h"
#include "save/profile/UserProfile.h"
#include "save/profile/UserProfileHelper.h"
#include "save/statistics/AchievementManager.h"
#include "story/text/Language.h"
#include "world/camera/CameraSystem.h"

namespace Vask {

using engine::LogError;

// The dictionary is kept in GlobalController, which survives scene changes, so a later level finds
// it there and doesn't load it again. Without the DLC it stays as it is.
static void LoadCampaignSprites(GlobalController& global) {
    if (!global.swapperDictionary && DLCUtil::IsDLCInstalled(DLC::AXIS_DLC))
        global.swapperDictionary = ResourceUtil::LoadResource<CampaignSpriteDictionary>(VaskUtil::SpriteSwapperDictionaryPath);
}

void GameController::OnCreate() {
    Singleton::OnCreate();
    if (Instance() != this) return;

    // The level is silent while it loads. Afterwards the loading screen switches the listener on or, if the scene was opened
    // directly, the timeline does.
    Ref camera = CameraSystem::Instance();
    if (camera && camera->gameCamera) audioListener = camera->gameCamera->object->GetInChildren<engine::AudioListener>(engine::WithInactive);
    if (audioListener) audioListener->SetEnabled(false);

    if (Ref global = GlobalController::Instance()) {
        LoadCampaignSprites(*global);
        // The two helpers only serve OpenDirectly, which passes their data on. With a
        // GlobalController already present that branch isn't taken, so they are removed.
        if (UserProfilHelperRef) engine::Destroy(UserProfilHelperRef->object);
        if (HardwareProfilHelperRef) engine::Destroy(HardwareProfilHelperRef->object);
        if (global->startFromMainMenu) return;          // the loading screen sets the level up
    } else if (!OpenDirectly()) {
        return;
    }
    Start(StartFromGameScene(GlobalController::Instance()->levelDataToLoad));
}

// Takes the level by value because the routine goes on over many frames after OnCreate has
// returned. A null level ends it before time is paused.
Routine GameController::StartFromGameScene(Ref<LevelData> levelData) {
    if (!levelData) {
        LogError("There is no level to play: name one in the scene's LevelLoadingHelper");
        co_return;
    }
    GlobalController::Instance()->levelDataToLoad = levelData;
    VaskTime::SetPause(true);                               // the loading screen does the same
    // The aircraft of a level decide which sounds it needs, so their records have to be loaded first.
    for (Ref records = DatabaseLoadingHelper::Instance(); records && !records->IsComplete(DatabaseItemType::AIRCRAFTDATA);) co_await NextFrame();
    // The credits play the menu's music, which no other level needs.
    if (Ref sounds = SoundFxHandler::Instance(); sounds && levelData->outroSceneLevel) co_await sounds->LoadPlaylists(false);
    // No loading screen is shown on this path, so the progress value is dropped. Each step is
    // awaited before the next one starts, and time runs again only after the last.
    LevelLoading loading([](float) {});
    for (const LevelLoading::Step& step : loading.Steps({})) co_await step();
    VaskTime::SetPause(false);
    engine::Holdings::FitToScenes();
    if (Ref achievements = AchievementManager::Instance()) achievements->Initialize();
    if (Ref overlay = GlobalController::Instance()->globalFadeOverlay) overlay->FadeOut(-1);
}

// ---- a scene that is opened directly

bool GameController::OpenDirectly() {
    if (!GlobalControllerPrefab) {
        LogError("The game scene can only be opened from the menu: it has no GlobalControllerPrefab");
        return false;
    }
    // Has to come before the rest, because the code below uses GlobalController::Instance()
    // without a null check.
    engine::Instantiate(GlobalControllerPrefab->Root());
    StartWithoutMenu(*this);

    Ref global = GlobalController::Instance();
    if (Ref overlay = global->globalFadeOverlay) overlay->FadeIn(0);
    LoadCampaignSprites(*global);

    Ref settings = LevelLoadingHelper::Instance();
    if (settings) settings->FollowWishes();
    if (UserProfilHelperRef) {
        if (settings && settings->isPreviewLevel) UserProfilHelperRef->ShowEverything();
        UserProfilHelperRef->TransmitData();
    }
    if (HardwareProfilHelperRef) HardwareProfilHelperRef->TransmitData();

    // A level that is already set wins over the one in the settings. ChooseLevel may return null,
    // in which case the profile and test players are skipped and StartFromGameScene reports the
    // missing level.
    if (settings && !global->levelDataToLoad) global->levelDataToLoad = ChooseLevel(*settings);
    if (Ref level = global->levelDataToLoad) {
        // The callback runs before campaignSide is read, so a side that it changes also counts for
        // the faction, the profile and the test players.
        if (const auto& change = LevelLoadingHelper::wishes->changeLevel) change(*level);
        global->selectedFaction = level->campaignSide;
        PrepareProfile(*level);
        // A value of 1 adds nobody, because PreloadPlayers fills slot 0 by itself when no player
        // is registered.
        if (settings && settings->testPlayers > 1) AddTestPlayers(settings->testPlayers, level->campaignSide);
    }
    if (settings) UseDifficultyOf(*settings);
    return true;
}

// The delegate is static because the events keep a pointer to it after this method returns.
// AddUnique keeps a repeated call from adding a handler twice, and the handlers are added before
// Init so that events raised during it reach them.
void GameController::StartPlatformServices() {
    Framework::Init();
    static SocialGamingDelegateVask social;
    UserManager& users = UserManager::Instance();
    users.AvatarReceived.AddUnique(&social, &SocialGamingDelegateVask::OnPlayerAvatarReceived);
    users.UserSelected.AddUnique(&social, &SocialGamingDelegateVask::OnSignIn);
    users.Init({}, {});
}

// The shared pointer lives in the coroutine, so the operation keeps an owner until it has
// finished.
Routine GameController::StartStore() {
    std::shared_ptr<AsyncOp<bool>> store = StoreManager::Instance().InitAsync();
    Routine starting = store->Coroutine();
    co_await std::move(starting);
}

void GameController::StartWithoutMenu(Component& host) {
    StartPlatformServices();
    // Started but not awaited: the bundles, texts and records below don't wait for the store.
    host.Start(StartStore());
    Ref bundles = AssetBundleManager::Instance();
    bundles->LoadResourceBundles();
    if (bundles->AssetBundleExists("assets_scenes")) bundles->LoadAssetBundle("assets_scenes", AssetBundleLifecycleMode::MANUAL);
    Language::Load("Texts/Localize", Platform::GetSystemLocale());      // a new profile takes over this language
    Ref records = DatabaseLoadingHelper::Instance();
    records->Initialize(false);
    records->LoadAllMissingAssets(true, true, true, true);
}

// Tries the preview level, then the list index if no ID is given, then the ID, and finally the
// first level found. With 12 levels, index 12 yields null, and so does a negative index, which
// turns into a huge unsigned number.
LevelData* GameController::ChooseLevel(const LevelLoadingHelper& settings) {
    if (settings.previewLevelData) return settings.previewLevelData.Get();
    std::vector<LevelData*> levels = Database::FindItems<LevelData>();
    if (settings.currentlySelectedLevelDataDBID.empty()) {
        const auto index = std::size_t(settings.selectedLevel);
        return index < levels.size() ? levels[index] : nullptr;
    }
    if (LevelData* selected = Database::FindItem(settings.currentlySelectedLevelDataDBID)) return selected;
    LogError("You should refresh level list in version settings. Loading first level found.");
    // Empty entries are removed only here. Doing it earlier would shift the positions that
    // selectedLevel refers to.
    std::erase(levels, nullptr);
    return levels.empty() ? nullptr : levels.front();
}

// If no campaign matches the level's side, currentCampaign stays as the stub left it. If several
// match, the last one counts.
void GameController::PrepareProfile(const LevelData& level) {
    Ref user = UserProfile::Instance();
    user->InitializeUserProfileStub();
    for (const auto& campaign : user->selectedProfile->campaignSaveData)
        if (campaign->campaign == level.campaignSide) user->selectedProfile->currentCampaign = campaign;
}

// Adds players as if they had joined in the menu, each with the next pilot of the campaign.
void GameController::AddTestPlayers(int count, CampaignFaction side) {
    const std::vector<WINGMAN_NAME> pilots = GameConstants::GetCampaignWingmanNames(side, true);
    // The campaign's pilots limit the number: a count of 4 with three pilots adds three players.
    for (int i = 0; i < std::min(count, int(pilots.size())); ++i) {
        const WINGMAN_NAME pilot = pilots[std::size_t(i)];
        // The first player takes any unused pad, the others the pad with their index. For i = 1
        // that is input 1 and player number 2, which AddPlayer stores in slot 1.
        auto input = std::make_shared<PlayerInput>(i == 0 ? PlayerInput::AnyUnusedPad : i);
        GlobalController::Instance()->AddPlayer(input, i + 1, pilot, Instance()->GetAircraftIDByWingman(pilot), nullptr);
    }
}

// NONE becomes EASY and is written back to the settings too, so later readers see the same choice.
// Without a current profile only the settings change.
void GameController::UseDifficultyOf(LevelLoadingHelper& settings) {
    if (settings.difficulty == GameDifficulty::NONE) settings.difficulty = GameDifficulty::EASY;
    if (SaveProfile* profile = CurrentProfile()) profile->mSelectedGameDifficulty() = settings.difficulty;
}

} // namespace Vask
