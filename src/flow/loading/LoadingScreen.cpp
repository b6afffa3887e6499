/*
 * Takes the game from one scene to another behind a covering screen. Initialize silences what
 * runs, resets what a level has changed, picks the target, queues the steps and starts
 * StartLoading, which runs them one at a time. LoadingCompletion then unloads leftover scenes,
 * waits for the player if a level was loaded, and hands sound and input to the new scene. A failed
 * step ends a level's load and leads back to the menu. A return to the splash has a routine of its
 * own and uses neither the target nor the queue.
 */
#include "flow/loading/LoadingScreen.h"

#include "audio/MainMenuSoundHandler.h"
#include "audio/MixerSnapshotManager.h"
#include "audio/SnippetsHandler.h"
#include "audio/SoundFxHandler.h"
#include "content/EssentialContent.h"
#include "content/ResourceUtil.h"
#include "content/platform/ReengagementScreen.h"
#include "core/time/VaskTime.h"
#include "core/update/UpdateManager.h"
#include "database/DatabaseLoadingHelper.h"
#include "engine/app/Display.h"
#include "engine/base/Log.h"
#include "engine/content/Loading.h"
#include "engine/input/Input.h"
#include "engine/object/Fields.h"
#include "engine/sound/AudioSource.h"
#include "engine/sound/PlaylistController.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "flow/loading/GlobalFadeOverlay.h"
#include "flow/loading/HintScreen.h"
#include "flow/loading/RandomLoadingHint.h"
#include "frontend/demo/DemoMainMenuController.h"
#include "frontend/hub/MainMenuController.h"
#include "frontend/popups/NoticePopup.h"
#include "input/InputMaster.h"
#include "input/menus/MenuStack.h"
#include "input/vibration/VibrationManager.h"
#include "save/profile/UserProfile.h"
#include "save/statistics/GlobalStatisticsManager.h"
#include "story/cutscenes/StorybookController.h"
#include "story/text/NorviLocalize.h"
#include "wingmen/Wingman.h"

namespace Vask {

FIELDS(LoadingScreen, UpdateBaseMono, m_Camera, m_Canvas, m_AudioListener, m_LoadingBar, m_FadeOutElements, m_FadeInElements,
       m_FadingDuration, continueButtonLocalizer, m_BackgroundImage, m_AllyColor, m_AxisColor, m_RandomLoadingHint, m_HintHolder)

static const DatabaseOrganizer::AbstractLevelData* LevelSummary() {
    // Gives null while there is no database helper, so the caller has to check the result.
    Ref records = DatabaseLoadingHelper::Instance();
    return records ? records->GetAbstractLevelData(GlobalController::Instance()->levelToLoadGuid) : nullptr;
}

static void Hear(const Ref<engine::AudioListener>& listener, bool isHearing) {
    if (listener) listener->SetEnabled(isHearing);
}

static void SetAlpha(const std::vector<Ref<engine::CanvasGroup>>& groups, float alpha) {
    for (const Ref<engine::CanvasGroup>& group : groups) group->alpha = alpha;
}

// The demo's menu wins over the device. UnloadOtherScenes asks again after a level has loaded, to
// recognise a menu scene that is still open.
std::string LoadingScreen::MainMenuSceneName() {
    if (DemoMainMenuController::isWanted) return "DemoMenuScene";
    return GlobalController::Instance()->isTabletVersion ? "MainMenuScene_Tablet" : "MainMenuScene_Phone";
}

// ---- first phase: covers the screen, and stops sounds, music and vibrations

void LoadingScreen::Initialize(std::string storybookScene, bool backToSplash) {
    // The exchange sets the flag and tests its old value at once, so a call during a load returns
    // before it has touched anything.
    if (std::exchange(m_IsLoading, true)) return;
    if (completion) completion->Stop();             // the third phase of the last load may still be running
    // A fade that still runs would go on changing the alphas that ShowLoadingScreen sets below.
    if (fading) fading->Stop();
    Ref global = GlobalController::Instance();
    if (backToSplash) global->LoadMenu = false;
    // A cleared LoadMenu otherwise means a level, and the line above has just cleared it for the
    // splash, so backToSplash must be tested as well.
    const bool isForLevel = !backToSplash && !global->LoadMenu;

    VaskTime::SetPause(false);
    global->globalFadeOverlay->FadeOut(-1);
    continueButtonLocalizer->SetMakro();
    ShowLoadingScreen();
    if (Ref updates = UpdateManager::Instance()) updates->CleanUp();
    global->ResetFontSize();
    global->startFromMainMenu = true;
    ShowHints(isForLevel);
    // HideLoadingScreen lifts this pause after the player has gone on. Loads of the menu or a
    // storybook run without it.
    if (isForLevel) VaskTime::SetPause(true);
    StopWhatRuns();
    ResetLevelState();
    // Must be set before ChooseTarget, which takes an empty path together with LoadMenu as a wish
    // for the main menu.
    m_StoryBookPath = backToSplash ? std::string() : std::move(storybookScene);
    global->SwitchGameState(GameState::INBETWEEN_LEVEL);
    if (Ref statistics = GlobalStatisticsManager::Instance()) statistics->CountPlaytime();
    if (Ref profile = UserProfile::Instance()) profile->GiveEarnedLevels();
    m_CurStep = 0;
    if (backToSplash) {
        Start(BackToSplash());
        return;
    }
    // Comes before AddLoadingSteps, because the choice of steps depends on the target.
    ChooseTarget();
    AddLoadingSteps();
    if (Ref mixer = MixerSnapshotManager::Instance()) mixer->ChangeMixerSnapshot(SnapshotType::GAMEPLAY);
    Start(StartLoading());
}

// Works from the summary record, because the level's full data is loaded only by a later step. The
// background takes the side's colour whenever a record is found, even on the way to the menu; the
// text and the picture are for levels only.
void LoadingScreen::ShowHints(bool isForLevel) {
    // A load that was given up did not reach HideLoadingScreen, so its picture may still be here.
    if (m_HintScreenHandler) engine::Destroy(m_HintScreenHandler->object);
    m_HintScreenHandler = nullptr;
    m_RandomLoadingHint->HideRandomHint();
    const DatabaseOrganizer::AbstractLevelData* level = LevelSummary();
    if (!level) return;
    m_BackgroundImage->color = level->LevelFaction == CampaignFaction::ALLIES ? m_AllyColor : m_AxisColor;
    if (!isForLevel) return;

    if (level->LevelMissionType != DatabaseOrganizerMissionType::ACEFIGHT) m_RandomLoadingHint->SetNewRandomText(level->LevelFaction);
    if (const auto* pattern = ResourceUtil::LoadResourcePrefab("Prefabs/UI/HintScreens/HintScreen_Mission_Core")) {
        SceneObject* hint = engine::Instantiate(pattern, m_HintHolder.Get());
        hint->SetLocalPosition(Vec3(0));
        m_HintScreenHandler = hint->Get<HintScreenHandler>();
        if (!m_HintScreenHandler->SetupHint(level->MissionHintPrefabPath)) engine::Destroy(hint);
    }
}

void LoadingScreen::StopWhatRuns() {
    VibrationManager::StopAllVibration();
    VibrationManager::TogglePaused(false);      // otherwise vibrations that the pause menu held would never end
    VibrationManager::EnableVibration();
    if (Ref music = SnippetsHandler::Instance()) {
        music->StopNow(true, true, false);
        if (music->snippetPlaylistController) music->snippetPlaylistController->Stop();     // the music of the credits
    }
    if (Ref sounds = SoundFxHandler::Instance()) {
        sounds->StopAllSoundFx();
        sounds->CancelVolumeChange();
    }
}

// Resets what a level has changed for the whole game.
void LoadingScreen::ResetLevelState() {
    engine::ResetLevelStatics();
    VaskTime::ResetAllTimeScales();
    if (Ref sounds = SoundFxHandler::Instance()) sounds->ResetAllSoundInstances();
}

void LoadingScreen::ChooseTarget() {
    Ref global = GlobalController::Instance();
    // LoadMenu is tested first, so a storybook's name that comes with a level has no effect.
    if (!global->LoadMenu) {
        target = LoadingTarget::LEVEL;
        m_SceneToLoad = global->isTabletVersion ? "GameScene_Tablet" : "GameScene_Phone";
    } else if (!m_StoryBookPath.empty()) {
        target = LoadingTarget::STORYBOOK;
        m_SceneToLoad = "Storybook_Scene";
    } else {
        target = LoadingTarget::MENU;
        m_SceneToLoad = MainMenuSceneName();
    }
}

void LoadingScreen::ShowLoadingScreen() {
    m_Canvas->object->SetActive(true);
    m_Canvas->SetEnabled(true);
    m_Canvas->sortingOrder = 1000;
    m_Camera->SetActive(true);
    // CalcCompleteProgress never lowers the bar, so without this it would still be full from the
    // last load.
    m_LoadingBar->fillAmount = 0;
    m_IsShown = true;
    SetAlpha(m_FadeOutElements, 1);
    SetAlpha(m_FadeInElements, 0);
}

void LoadingScreen::HideLoadingScreen() {
    m_Canvas->object->SetActive(false);
    if (m_HintScreenHandler) engine::Destroy(m_HintScreenHandler->object);
    m_HintScreenHandler = nullptr;
    m_IsShown = false;
    m_Canvas->SetEnabled(false);
    m_Canvas->sortingOrder = -100;
    VaskTime::SetPause(false);
    m_Camera->SetActive(false);
}

// Each step has an equal share of the bar. A step that is a quarter done, with 3 steps before it
// and a count of 10, gives (3 + 0.25) / 10 = 0.325. The maximum holds the bar still when a report
// is lower than an earlier one.
void LoadingScreen::CalcCompleteProgress(float stepProgress, int curStep, int stepCount) {
    m_LoadingBar->fillAmount = std::max(m_LoadingBar->fillAmount, (float(curStep) + stepProgress) / float(stepCount));
}

// Looks once a frame. If the operation is done already, it returns at once and leaves the bar
// alone.
Routine LoadingScreen::ShowProgress(std::shared_ptr<engine::AsyncOp> operation) {
    for (; !operation->IsDone(); co_await NextFrame()) CalcCompleteProgress(operation->Progress());
}

// ---- second phase: runs the steps. The level's clock stands still, so nothing here may wait for it.

Routine LoadingScreen::StartLoading() {
    Ref global = GlobalController::Instance();
    if (Ref music = MainMenuSoundHandler::Instance()) music->StartLoadingLoop(global->LoadMenu);
    // Counts real time, because a level's load has paused the game's clock.
    co_await RealSeconds(1);
    while (global->globalFadeOverlay->IsFadedIn(true)) co_await NextFrame();

    // The listeners of the old scene go off before the screen's own comes on, so that they do not
    // hear at the same time.
    if (Ref menu = MainMenuController::Instance()) Hear(menu->m_AudioListener, false);
    if (Ref demo = DemoMainMenuController::Instance()) Hear(demo->audioListener, false);
    if (Ref game = GameController::Instance()) Hear(game->audioListener, false);
    Hear(m_AudioListener, true);
    // Kept in a local variable so that it lasts as long as this routine, whether the steps run to
    // the end or the level is given up.
    const engine::Block hurry = engine::Loading::Hurry();
    for (std::size_t i = 0; i < m_Steps.size(); ++i) {
        stepHasEnded = false;
        // Runs as a routine of its own instead of being awaited here, so that a step that throws
        // ends only itself and the loop can still look at stepHasEnded.
        RoutineHandle running = Start(RunStep(i));
        while (running) co_await NextFrame();
        // Only a level is given up, since the menu is what it falls back to. For the other targets
        // the loop goes on with the next step.
        if (!stepHasEnded && target == LoadingTarget::LEVEL) {
            GiveUpLevel();
            co_return;
        }
        ++m_CurStep;
    }
    // From here on Initialize accepts a new load. It can stop the third phase through
    // `completion`, which matters because a level may wait there for the player for as long as
    // they like.
    m_IsLoading = false;
    completion = Start(LoadingCompletion());
}

// An exception skips the line after the await. When GetLevelDataPath throws for an unknown GUID,
// for example, stepHasEnded stays false, and StartLoading takes that as the failure.
Routine LoadingScreen::RunStep(std::size_t index) {
    co_await m_Steps[index]();
    stepHasEnded = true;
}

void LoadingScreen::GiveUpLevel() {
    Ref global = GlobalController::Instance();
    engine::LogError("The level ", global->levelToLoadGuid, " cannot be loaded; back to the menu");
    NoticePopup::Tell("T_MISSION_DAMAGED", FindDamaged());
    // Has to be cleared before the menu is requested, because Initialize ignores calls while it is
    // set.
    m_IsLoading = false;
    global->m_MenuLoadingStarted = false;
    global->LoadMainMenu();
}

// ---- third phase: shows the new scene

Routine LoadingScreen::LoadingCompletion() {
    Ref global = GlobalController::Instance();
    // Started but not awaited, so the prompt fades in while the other scenes are being unloaded.
    if (target == LoadingTarget::LEVEL) fading = Start(FadeElements(m_FadingDuration));
    co_await UnloadOtherScenes();
    // Fills the one share that is left over for this phase: with 9 steps, (9 + 1) / 10 = 1. It
    // must come before m_Steps is cleared, because the count is taken from its size.
    CalcCompleteProgress(1);
    m_Steps.clear();
    if (Ref reengagement = ReengagementScreen::Instance()) reengagement->ShowAndCheck();
    if (target == LoadingTarget::LEVEL) co_await WaitForPlayer();

    if (Ref music = MainMenuSoundHandler::Instance())
        music->EndLoadingLoop(target == LoadingTarget::STORYBOOK ? 1 : 1.5f, target == LoadingTarget::MENU);
    if (target != LoadingTarget::LEVEL) {
        co_await RealSeconds(1);
        global->SwitchGameState(target == LoadingTarget::MENU ? GameState::MAIN_MENU : GameState::STORYBOOK);
    }
    // The overlay hides the change: listeners, input and the loading screen itself are switched
    // while it covers everything.
    global->globalFadeOverlay->FadeIn(-1);
    while (!global->globalFadeOverlay->IsFadedIn(false)) co_await NextFrame();

    Hear(m_AudioListener, false);
    if (Ref menu = MainMenuController::Instance()) {
        Hear(menu->m_AudioListener, true);
        menu->SwallowPress();
    }
    // UnloadOtherScenes took this hold, so the menus got no input during the wait for the player
    // either.
    inputHold.Release();
    if (Ref demo = DemoMainMenuController::Instance()) Hear(demo->audioListener, true);
    if (Ref game = GameController::Instance()) Hear(game->audioListener, true);
    // Back to its default, so that the next load is for a level unless LoadMenu is set again.
    global->LoadMenu = false;
    HideLoadingScreen();

    // For a storybook this routine leaves the overlay in place and passes the path on to the
    // scene's controller.
    if (target != LoadingTarget::STORYBOOK) global->globalFadeOverlay->FadeOut(-1);
    else if (auto* storybook = engine::FindAnywhere<StorybookController>()) storybook->InitializeStorybook(m_StoryBookPath);
}

Routine LoadingScreen::UnloadOtherScenes() {
    inputHold = MenuStack::HoldInput();
    if (Ref menu = MainMenuController::Instance()) Hear(menu->m_AudioListener, false);
    // Collects the paths first, because unloading inside the loop could change the list of scenes
    // that it goes through.
    std::vector<std::string> leftOver;
    for (const engine::Scene* scene : engine::Scene::All()) {
        const bool isLevel = target == LoadingTarget::LEVEL;
        // An early step has unloaded all scenes but LoadingScene, so this deals with those loaded
        // since. After a level only the main menu's scene goes; otherwise only the new scene, the
        // loading screen and the splash stay.
        const bool stays = isLevel ? scene->name != MainMenuSceneName()
                                   : scene->name == m_SceneToLoad || scene->name == "LoadingScene" || scene->name == "SplashScene";
        if (!stays) leftOver.push_back(scene->path);
    }
    for (const std::string& path : leftOver) {
        std::shared_ptr<engine::AsyncOp> unloading = engine::Scenes::UnloadAsync(path);
        co_await unloading;
    }
}

static bool IsContinuePressed() { return engine::Input::AnyFingerWentDown() || InputMaster::WentDown({engine::PadControl::A}); }

// Waits for a touch, the left mouse button or a pad's A, but for no key, so that nobody skips the hints by accident.
Routine LoadingScreen::WaitForPlayer() {
    engine::Display::SetMaySleep(true);     // saves power if the player has left the device while the level was loading
    while (ReengagementScreen::IsOpen() || !IsContinuePressed()) co_await NextFrame();
    // The player may press before the fade is over. The alphas then stay as they are until
    // ShowLoadingScreen sets them again.
    if (fading) fading->Stop();
    // Ends what the first step, EnableGc, began: collection is on while loading and goes off just
    // before play.
    co_await DisableGc();
}

Routine LoadingScreen::FadeElements(float duration) {
    co_await NextFrame();
    // Advances by frames. With a duration of 0.25, alpha grows by 0.02 / 0.25 = 0.08 a frame: 0,
    // 0.08 and so on to 0.96 and 1.04. A limit of 1 would end the fade at 0.96, with the bar still
    // faintly visible; 1.1 lets the last step through.
    for (float alpha = 0; alpha <= 1.1f; alpha += 0.02f / duration) {
        SetAlpha(m_FadeInElements, alpha);
        SetAlpha(m_FadeOutElements, 1 - alpha);
        co_await NextFrame();
    }
}

} // namespace Vask
