/*
 * Ends a level that has been won. Begin clears away what is still running, then starts one of two
 * routines: Leave saves and loads the next scene, while ShowResults goes through the boss's drops,
 * the verdict, the rewards and the result screens. Both register and save the win through
 * RegisterLevelEnd. WinBeforeEnd is a separate entry that runs without any waiting and counts the
 * win if the level is already decided.
 */
#include "level/events/stage/Event_LevelEnd.h"

#include "core/time/Waits.h"
#include "database/DatabaseLoadingHelper.h"
#include "database/GlobalData.h"
#include "database/levels/LevelData.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "frontend/results/IngameScreenManager.h"
#include "frontend/results/ScreenLevelResults.h"
#include "frontend/widgets/MenuInput.h"
#include "hud/HUDManager.h"
#include "hud/labels/LabelOverlay.h"
#include "input/Player.h"
#include "input/PlayerInput.h"
#include "input/menus/MenuStack.h"
#include "level/timeline/EventManager.h"
#include "level/timeline/LevelExecutionManager.h"
#include "missions/MissionManager.h"
#include "missions/drops/DropManager.h"
#include "save/profile/CurrentProfile.h"
#include "save/profile/UserProfile.h"
#include "save/statistics/AchievementManager.h"
#include "save/statistics/GlobalStatisticsManager.h"
#include "story/cutscenes/CinematicBarsController.h"
#include "story/cutscenes/ComicStripArea.h"
#include "story/cutscenes/SkipHandler.h"
#include "story/text/Language.h"
#include "units/pools/BossPreloader.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"
#include "wingmen/hindrances/Hindrance.h"
#include "world/background/LevelBackgroundManager.h"
#include "world/screen/FadeOverlay.h"
#include "world/screen/ScreenEffects.h"
#include "world/screen/ScreenFxCanvas.h"
#include "world/weather/CloudManager.h"
#include "world/weather/WeatherManager.h"

#include <algorithm>

namespace Vask {

FIELDS(Event_LevelEnd, LevelEvent)

void Event_LevelEnd::Begin() {
    if (Ref skip = SkipHandler::Instance()) {
        // Ends a running skip before forbidding new ones, so that the end of the level cannot be
        // skipped.
        if (SkipHandler::IsSkippingActive()) skip->EndSkipping();
        skip->m_skippingAllowed = false;
    }
    // This event is the exception. It must stay active, because its own routine has yet to start.
    GameController::Instance()->eventManager->ForceFinishAll([this](const LevelEvent& event) { return &event == this; });
    if (Ref wingmen = WingmanManager::Instance())
        for (const Wingman* wingman : wingmen->GetGoodGuys(true, false)) Hindrance::End(wingman->hindrance);
    Start(record->goToMenu ? Leave() : ShowResults());
}

// Saves that the level is won, so that it counts even if the game is closed before the results.
static void RegisterLevelEnd() {
    // The statistics come before the save, so that the saved profile can include them.
    if (Ref statistics = GlobalStatisticsManager::Instance()) {
        statistics->CountPlaytime();
        statistics->RegisterLevelEnd();
    }
    if (Ref user = UserProfile::Instance()) user->SaveProfileData(0);
}

// ---- leaving without the results

static bool IsPrologue(const LevelData& level, CampaignFaction campaign) {
    const GlobalData* global = DatabaseLoadingHelper::Instance()->GetGlobalData();
    const CampaignData* data = global ? global->GetCampaignData(campaign) : nullptr;
    // If the global data or the campaign is missing, the level does not count as a prologue.
    return data && data->prologueLevelID == level.DBItemID;
}

static void RememberPrologue(const LevelData& level) {
    const auto& campaign = CurrentProfile()->currentCampaign;
    if (IsPrologue(level, campaign->campaign)) campaign->prologPlayed = true;
}

Routine Event_LevelEnd::Leave() {
    co_await NextFrame();
    // Keeps slow motion or a fast skip from lasting into the next scene.
    VaskTime::ResetAllTimeScales();
    OnEventFinished(0);
    Ref game = GameController::Instance();
    // Holds on to the level's data, which is still needed after the execution has stopped.
    const Ref level = game->currentLevelData;
    game->levelExecutionManager->StopExecution();
    RegisterLevelEnd();
    // A level with an outro storybook leads there, and any other leads to the main menu.
    if (level->levelOutroStorybookPath.empty()) {
        RememberPrologue(*level);
        GlobalController::Instance()->LoadMainMenu();
    } else {
        GlobalController::Instance()->LoadStorybookScene(level->levelOutroStorybookPath);
    }
}

// ---- leaving before the end

static bool IsDecided(const GameController& game) {
    using enum GameState;
    static constexpr GameState inTheAir[] = {GAMEPLAY, CUTSCENE, PLAYER_DESPAWNING, LEVEL_SUCCESS};
    // Looks behind a pause, so a level left from the pause menu is judged by the state in which it
    // was paused. As long as a player is dying, nothing is decided.
    if (std::ranges::count(inTheAir, game.StateBehindPause()) == 0 || game.GetDyingPlayerCount() > 0) return false;
    // Players who won without the crate that a boss leaves would have to beat the boss again to get what is in there.
    Ref bosses = BossPreloader::Instance();
    // With a boss, the drops alone decide: they must have been collected, and no quality drop may
    // be left. If one is still there, the count is 1 and the level stays undecided.
    if (bosses && bosses->bossReference) return bosses->dropsCollected && game.dropManager->currentQualityDrops == 0;
    // Without a boss, the fight must be over. A level with an outro scene level is never decided
    // early.
    return !game.currentLevelData->outroSceneLevel && game.levelExecutionManager->IsFightOver();
}

void Event_LevelEnd::WinBeforeEnd() {
    Ref game = GameController::Instance();
    Ref statistics = GlobalStatisticsManager::Instance();
    // IsDecided stands last, because it reads members of the game that the checks before it make
    // sure of.
    if (!game || !game->isInitialized || !statistics || !IsDecided(*game)) return;
    game->missionManager->OnLevelFinish();
    // A prologue is only marked as played. Other levels give their rewards here, because
    // ShowVerdict does not run on this path.
    if (IsPrologue(*game->currentLevelData, CurrentCampaign())) RememberPrologue(*game->currentLevelData);
    else GiveRewards();
    statistics->FinishLevel();
}

// ---- showing the results

Routine Event_LevelEnd::ShowResults() {
    Ref game = GameController::Instance();
    if (game->hudManager) {
        game->hudManager->HideSpecificTopDisplay(TopDisplayGroup::INGAMEHUD, {}, 0.5f, true);
        game->hudManager->HideHud(ButtonGroup::ALL, 0.5f);
    }
    game->SwitchGameState(GameState::LEVEL_SUCCESS);
    while (SkipHandler::IsSkippingActive()) co_await NextFrame();
    // Comes after the skip has ended, so that the waits below run at normal speed.
    VaskTime::ResetAllTimeScales();
    Ref bosses = BossPreloader::Instance();
    // Waits for the drops only if the boss was really killed and has left something that nobody
    // has collected.
    if (bosses && bosses->bossReference && bosses->bossKilled && !bosses->dropsCollected) co_await CollectBossDrops();

    ShowVerdict();
    // The label takes 0.25 seconds to appear, so it stands still for about 1 second. Hiding it
    // takes 0.25 of the 0.5 seconds that follow.
    co_await Wait(1.25f);
    Ref effects = ScreenEffects::Instance();
    if (effects && effects->labelOverlay) effects->labelOverlay->HideLabel(2, LabelShowType::SCALE);
    co_await Wait(0.5f);
    if (game->weatherManager) game->weatherManager->ToggleWeather(false, 1.5f, true);
    // A single player has no ranking to see and goes straight on to the level's results.
    if (GlobalController::Instance()->RegisteredPlayerCount > 1) co_await ShowMultiplayerResults();
    co_await Wait(0.6f);
    co_await ShowLevelResults();
    OnEventFinished(0);
}

void Event_LevelEnd::ShowVerdict() {
    if (Ref comic = ComicStripArea::Instance()) comic->ShowHole(false, 1);
    Ref effects = ScreenEffects::Instance();
    // The label goes into slot 2, the same number that ShowResults uses to hide it again.
    if (effects && effects->labelOverlay)
        effects->labelOverlay->ShowLabel(2, {.text = Language::Get("T_RESULTS_HEADER"), .place = {0.5f, 0.6f}, .labelStyleIndex = 0,
                                             .showType = LabelShowType::SCALE, .transitionIn = 0.25f, .transitionOut = 0.25f});
    // Rewards come before RegisterLevelEnd, which saves the profile. Given later, they would miss
    // that save.
    GiveRewards();
    RegisterLevelEnd();
}

void Event_LevelEnd::GiveRewards() {
    Ref achievements = AchievementManager::Instance();
    // Adds one step of progress per call, and only if the game has its flag for this achievement
    // set.
    if (GameController::Instance()->AvmDreamTeamProgress && achievements) achievements->AddProgress("com.norvi.vask2.dreamteam", 1);
    const Ref screens = IngameScreenManager::Instance();
    // The result is null if there are no screens or if the screen is of another type, and then no
    // rewards are given.
    if (const Ref results = screens ? screens->screenLevelResults.As<ScreenLevelResults>() : nullptr) results->GiveRewards();
}

Routine Event_LevelEnd::ShowLevelResults() {
    Ref bars = CinematicBarsController::OfLevel();
    if (bars) bars->HideBars(false, true, 0);
    Ref screens = IngameScreenManager::Instance();
    if (!screens) co_return;
    Ref results = screens->screenLevelResults;
    // Set before the screen is shown, so that the screen finds it already in place.
    if (results) results->saveGame = true;
    screens->ShowScreen(IngameScreenType::LEVEL_RESULTS, ScreenTransitionType::CINEMATIC, true);
    // Either the bars hide the level completely or the results are half visible. The references
    // stay valid during the wait, because the variables live in this routine's frame.
    const auto isSeen = [&] { return (bars && bars->CurrentlyFullyCovering()) || (results && results->screenHalfVisible); };
    co_await WaitOn(VaskTime::levelExecution, 4, isSeen);
    // Clears the backdrop only after the wait, which lasts 4 seconds at most. Cleared sooner, it
    // could show the level behind.
    screens->ShowScreenBG(FadeOverlay::CLEAR, 0);
}

// ---- results of several players

static bool DoesFirstPlayerPress() {
    const auto& first = GlobalController::Instance()->players.front();
    // The first player may be missing, so the menu's A button counts as well.
    return (first && first->input->AnyWentDown()) || MenuInput::ButtonDown(GamePadButton::kButtonA);
}

Routine Event_LevelEnd::ShowMultiplayerResults() {
    Ref screens = IngameScreenManager::Instance();
    if (!screens) co_return;
    // Runs beside this routine and is not awaited, so the ranking appears while the background is
    // still fading.
    Start(FadeOutBG());
    screens->ShowScreen(IngameScreenType::MULTIPLAYER_RESULTS, ScreenTransitionType::SCALEUP, true);
    GameController::Instance()->CheckForEventsOnLevelEnd();
    Ref ranking = screens->screenMpResults;
    // A press counts only once the ranking is fully visible and no menu is open, so a button still
    // pressed from the fight does not close it unread. A missing ranking does not block this.
    const auto isRead = [&] { return (!ranking || ranking->screenFullyVisible) && MenuStack::IsEmpty() && DoesFirstPlayerPress(); };
    // After 30 seconds the ranking closes even if nobody presses a button.
    co_await WaitOn(VaskTime::levelExecution, 30, isRead);
    screens->ShowScreen(IngameScreenType::MULTIPLAYER_RESULTS, ScreenTransitionType::SCALEUP, false);
}

static void RemoveSkyObjects(LevelBackgroundManager& background) {
    // Empties the background's list before destroying the objects, so that it never holds objects
    // that are already being destroyed.
    for (const Ref<SceneObject>& skyObject : std::exchange(background.activeSkyObjects, {})) engine::Destroy(skyObject.Get());
    background.skyFocusObjects.clear();
}

Routine Event_LevelEnd::FadeOutBG() {
    Ref game = GameController::Instance();
    Color cover = FadeOverlay::BLACK;
    Ref effects = ScreenEffects::Instance();
    if (effects) {
        if (effects->cinematicBars && effects->cinematicBars->CurrentlyFullyCovering()) effects->cinematicBars->HideBars(false, true, 0);
        if (effects->fadeOverlay && effects->fadeOverlay->GetIsActive()) {
            // Remembers the color of an active fade and clears that overlay at once. Further down,
            // the same color goes onto the background effects, so it no longer lies over the
            // results. Without an active fade, the color is black.
            cover = effects->fadeOverlay->GetCurrentColor();
            effects->fadeOverlay->Fade(cover, cover.WithAlpha(0), 0);
        }
    }
    IngameScreenManager::Instance()->ShowScreenBG(FadeOverlay::BLACK, 0.25f);
    // Twice the 0.25 seconds of the fade above, so the sky objects vanish only when the backdrop
    // already hides them.
    co_await Seconds(0.5);
    if (game->levelBackgroundManager) RemoveSkyObjects(*game->levelBackgroundManager);
    if (effects && effects->backgroundFx) effects->backgroundFx->ColorizeFxOverlay(FxColorOverlayID::EVENT_FX, cover.WithAlpha(0), cover, 0, false);
    // Comes after the wait too, so the state changes and the clouds disappear behind the backdrop.
    game->SwitchGameState(GameState::RESULTS_SCREEN);
    if (Ref clouds = CloudManager::Instance()) clouds->object->SetActive(false);
    ShowFlight(false);
    game->levelExecutionManager->StopExecution();
}

} // namespace Vask
