#include "flow/loading/LoadingScreen.h"

#include "audio/SnippetsHandler.h"
#include "audio/SoundFxHandler.h"
#include "content/ResourceUtil.h"
#include "core/time/VaskTime.h"
#include "database/DatabaseLoadingHelper.h"
#include "database/levels/LevelData.h"
#include "engine/animation/Animator.h"
#include "engine/base/Log.h"
#include "engine/content/Holdings.h"
#include "engine/object/ObjectMemory.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "flow/loading/GcController.h"
#include "flow/loading/LevelLoading.h"
#include "flow/startup/StartupScene.h"
#include "save/profile/UserProfile.h"
#include "world/effects/EffectsPool.h"

#include <algorithm>
#include <stdexcept>

namespace Vask {

using Scenes = engine::Scenes;

void LoadingScreen::AddLoadingSteps() {
    using Screen = LoadingScreen;
    using Member = Routine (LoadingScreen::*)();
    const auto add = [this](std::initializer_list<Member> members) {
        for (Member member : members) m_Steps.emplace_back([this, member] { return (this->*member)(); });
    };
    m_Steps.clear();
    add({&Screen::EnableGc, &Screen::UnloadAllScenesAsync, &Screen::PreCleanUp, &Screen::Cleanup, &Screen::StopAllAudioSources});
    if (target != LoadingTarget::STORYBOOK && !s_DatabaseLoadingDone) add({&Screen::InitializeDatabaseLoadingHelper});
    if (target == LoadingTarget::LEVEL) {
        add({&Screen::GetLevelDataPath, &Screen::LoadLevelData});
        levelLoading = std::make_shared<LevelLoading>([this](float part) { CalcCompleteProgress(part); });
        std::ranges::copy(levelLoading->Steps([this] { return LoadScene(); }), std::back_inserter(m_Steps));
    }
    if (target != LoadingTarget::STORYBOOK && EffectsPool::Instance()) add({&Screen::ShrinkPoolSizeToNormal});
    if (target == LoadingTarget::MENU) add({&Screen::LoadSplash});
    if (target != LoadingTarget::LEVEL) add({&Screen::LoadScene});
    add({&Screen::Cleanup, &Screen::ResetTimeScale, &Screen::ResetEventVolumeBusses});
}

// ---- for several targets

Routine LoadingScreen::EnableGc() {
    GcController::Enable();
    co_await NextFrame();
}

Routine LoadingScreen::DisableGc() {
    GcController::Disable();
    co_await NextFrame();
}

Routine LoadingScreen::UnloadAllScenesAsync() {
    return UnloadAllScenes([this](int done, int all) { CalcCompleteProgress(1 / float(all - done + 1)); });
}

Routine LoadingScreen::PreCleanUp() {
    Ref records = DatabaseLoadingHelper::Instance();
    records->Initialize(false);
    records->ReleaseData(DatabaseItemType::CUTSCENEDATA);
    records->ReleaseData(DatabaseItemType::BOSSDATA);
    co_await NextFrame();
}

/// Frees unused assets and memory. Runs twice: before anything new is loaded, and after all of it.
Routine LoadingScreen::Cleanup() {
    engine::Holdings::FitToScenes();
    engine::ObjectMemory::GiveBackSpare();
    co_await NextFrame();
}

Routine LoadingScreen::StopAllAudioSources() {
    if (Ref music = SnippetsHandler::Instance()) music->StopNow(true, false, true);
    if (Ref sounds = SoundFxHandler::Instance()) sounds->StopAllSoundFx();
    co_await NextFrame();
}

Routine LoadingScreen::InitializeDatabaseLoadingHelper() {
    DatabaseLoadingHelper::Instance()->LoadAllMissingAssets(false, false, false, false);
    s_DatabaseLoadingDone = true;
    co_await NextFrame();
    CalcCompleteProgress(1);
}

Routine LoadingScreen::ShrinkPoolSizeToNormal() { return EffectsPool::Instance()->ShrinkPoolSizeToNormal(); }

Routine LoadingScreen::LoadScene() {
    engine::LogInfo("Scene to Load: ", m_SceneToLoad);
    co_await ShowProgress(ResourceUtil::LoadSceneAsync(m_SceneToLoad, Scenes::Beside));
    // What the scene's managers create belongs to the active scene, and is unloaded with it.
    if (engine::Scene* scene = engine::Scene::Find(m_SceneToLoad)) engine::Scene::SetActive(*scene);
}

Routine LoadingScreen::ResetTimeScale() {
    VaskTime::ResetAllTimeScales();
    co_await NextFrame();
}

// Sets music and sounds to full volume, because a level's events may have turned them down.
Routine LoadingScreen::ResetEventVolumeBusses() {
    if (Ref music = SnippetsHandler::Instance()) music->ChangeGeneralVolume(1, 0, false);
    if (Ref sounds = SoundFxHandler::Instance()) sounds->ChangeGeneralVolume(1, 0);
    co_await NextFrame();
}

// ---- for the menu

// Loads the splash, which stays behind the menu, and skips its opening clip.
Routine LoadingScreen::LoadSplash() {
    co_await ShowProgress(ResourceUtil::LoadSceneAsync("SplashScene", Scenes::Beside));
    co_await NextFrame();
    Ref title = engine::FindObject("StartSplash");
    Ref animator = title->Get<engine::Animator>();
    animator->Play("anim_splash_idle");
}

// ---- for a level

Routine LoadingScreen::GetLevelDataPath() {
    Ref records = DatabaseLoadingHelper::Instance();
    const std::string guid = GlobalController::Instance()->levelToLoadGuid;
    // The list of levels may still be loading. Once it is complete, looks one last time, because the level may have been added
    // since the last look.
    for (bool isComplete = false;; co_await NextFrame()) {
        m_LevelDataPath = records->GetLevelDataPath(guid);
        if (!m_LevelDataPath.empty()) break;
        if (isComplete) throw std::runtime_error("no level has this GUID: " + guid);
        isComplete = records->IsComplete(DatabaseItemType::LEVELDATA);
    }
    Ref profile = UserProfile::Instance();
    auto* campaign = profile ? profile->GetCampaignSaveData(GlobalController::Instance()->selectedFaction) : nullptr;
    if (campaign) campaign->lastPlayedLevelID = guid;
    CalcCompleteProgress(1);
}

Routine LoadingScreen::LoadLevelData() {
    std::shared_ptr<AsyncOp<Ref<LevelData>>> loading = ResourceUtil::LoadResourceAsync<LevelData>(m_LevelDataPath);
    while (!loading->IsDone()) co_await NextFrame();
    if (!loading->Result) throw std::runtime_error("there is no level " + m_LevelDataPath);
    GlobalController::Instance()->levelDataToLoad = loading->Result;
}

// ---- back to the splash

Routine LoadingScreen::BackToSplash() {
    BackToSplashIsActive = true;
    StartupScene::sBackToSplash = true;
    CalcCompleteProgress(1, 1, 5);
    co_await UnloadAllScenes([this](int done, int all) { CalcCompleteProgress(float(done) / float(all), 3, 4); });
    CalcCompleteProgress(1, 2, 5);
    co_await DestroyAllObjects();
    CalcCompleteProgress(1, 3, 5);
    co_await UnloadSavegame();
    CalcCompleteProgress(1, 4, 5);
    // The start-up takes the place of all scenes, this one included.
    ResourceUtil::LoadSceneAsync("StartupScene", Scenes::Alone);
}

/// Unloads the last level's map, and all scenes but that of the loading screen.
Routine LoadingScreen::UnloadAllScenes(std::function<void(int done, int all)> report) {
    std::vector<std::string> paths;
    for (const engine::Scene* scene : engine::Scene::All())
        if (scene->name != "LoadingScene") paths.push_back(scene->path);
    for (std::size_t i = 0; i < paths.size(); ++i) {
        Scenes::Unload(paths[i]);
        report(int(i + 1), int(paths.size()));
        co_await NextFrame();
    }
    LevelLoading::CloseMap();
}

// Returns whether an object survives the return to the splash: the master sound banks and the menus' music do, and managers that
// live until the program ends. Knows most of them by parts of their names.
static bool StaysForTheSplash(const SceneObject& object) {
    static constexpr std::string_view names[] = {"_GlobalController", "norviutil::Framework", "AssetBundleManager", "DSG_MASTER",
                                                 "InputMaster", "LOADINGSCREEN", "MAINMENU", "STORYBOOK", "SPLASH", "XboxManager"};
    const std::string& name = object.name;
    return object.Get<SoundFxHandler>() || std::ranges::any_of(names, [&](std::string_view part) { return name.find(part) != name.npos; });
}

Routine LoadingScreen::DestroyAllObjects() {
    GlobalController::Instance()->ResetRegisteredPlayers();
    if (Ref sounds = SoundFxHandler::Instance()) sounds->BackToSplashReset();
    std::vector<Ref<SceneObject>> leaving;
    for (SceneObject& object : engine::Scene::Kept().Roots())
        if (!StaysForTheSplash(object)) leaving.push_back(&object);
    for (const Ref<SceneObject>& object : leaving) {
        engine::Destroy(object.Get());
        co_await NextFrame();
    }
}

// Drops the profile, because the start-up reads it again, and compares it with the content that is installed then.
Routine LoadingScreen::UnloadSavegame() {
    Ref profile = UserProfile::Instance();
    if (!profile) co_return;
    profile->selectedProfile = nullptr;
    profile->savedProfiles.clear();
    profile->preloadedWingmanData = nullptr;
    profile->preloadedPilotData.clear();
    profile->preloadedSkillData.clear();
    profile->preloadedLevelData.clear();
    profile->preloadedAircraftData.clear();
    co_await NextFrame();
}

} // namespace Vask
