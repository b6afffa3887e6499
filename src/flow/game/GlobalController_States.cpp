/*
 * Moves the game between its states and applies what the new state asks of the mixer, the level,
 * the screens and the display. A table holds a row of effects for a state. SwitchGameState picks
 * the row and works through its columns, and the enter methods further down do what a row cannot
 * hold as plain data. While the effects run, InternalCurrentGameState still holds the old state;
 * it changes just before GameStateChanged is raised.
 */
#include "flow/game/GlobalController.h"

#include "audio/MixerSnapshotManager.h"
#include "audio/SnippetsHandler.h"
#include "core/VaskUtil.h"
#include "database/levels/LevelData.h"
#include "engine/app/Display.h"
#include "flow/game/GameController.h"
#include "frontend/results/IngameScreenManager.h"
#include "input/Player.h"
#include "level/timeline/LevelExecutionManager.h"
#include "save/profile/UserProfile.h"
#include "world/camera/BattleArea.h"
#include "world/screen/ScreenEffects.h"

namespace Vask {

/// What happens on the way into a state, in this order.
struct GlobalController::StateEffects {
    // Keep must stay the first value: it is 0, so a plain test for truth skips it, while Off and
    // On both pass the test and are then told apart by comparing with On.
    enum Switch : std::int8_t { Keep, Off, On };

    GameState state;
    std::optional<SnapshotType> snapshot;           // the mixer's new settings
    Switch action;                                  // whether the squad may steer and dodge, and all units may shoot
    Switch execution;                               // whether the level's timeline runs
    void (GlobalController::*enter)();
    // A pointer to a member, so that the table can name the event while no level controller
    // exists.
    engine::Event<> GameController::*event;         // raised at the level controller
    bool staysAwake;                                // keeps the display from going dark
};

const GlobalController::StateEffects& GlobalController::EffectsOf(GameState state) {
    using enum GameState;
    using enum StateEffects::Switch;
    using Snapshot = SnapshotType;
    using Global = GlobalController;
    using Level = GameController;
    constexpr auto same = std::nullopt;
    // For example, PAUSED sets the mixer to PAUSE, turns action and timeline off, raises onPaused
    // and lets the display sleep. MAIN_MENU has Keep twice, so it leaves the squad and the
    // timeline as they are.
    static const StateEffects effects[] = {
        {LEVEL_START, Snapshot::START, Off, On, nullptr, &Level::onLevelStart, true},
        {GAMEPLAY, Snapshot::GAMEPLAY, On, On, nullptr, &Level::onGameplay, false},
        {PAUSED, Snapshot::PAUSE, Off, Off, nullptr, &Level::onPaused, false},
        {CUTSCENE, same, Off, On, nullptr, &Level::onCutscene, true},
        {LEVEL_SUCCESS, Snapshot::END, Off, On, &Global::SucceedInLevel, &Level::onLevelSucceeded, false},
        {CONTINUE_SCREEN, same, Off, Off, &Global::ShowContinueScreen, &Level::onContinueScreen, false},
        {GAME_OVER, Snapshot::END, Off, Off, &Global::LoseGame, &Level::onGameOver, false},
        {INBETWEEN_LEVEL, same, Off, Off, &Global::LeaveLevel, nullptr, true},
        {PLAYER_DYING, same, Off, Off, nullptr, nullptr, true},
        {PLAYER_DESPAWNING, same, Keep, Keep, nullptr, nullptr, false},
        {MAIN_MENU, Snapshot::MAIN_MENU, Keep, Keep, &Global::ShowLanguage, nullptr, false},
        {STORYBOOK, Snapshot::STORYBOOK, Keep, Keep, &Global::ShowLanguage, nullptr, true},
        {GAME_OVER_SCREEN, same, Keep, Keep, nullptr, nullptr, false},
        {RESULTS_SCREEN, same, Keep, Keep, nullptr, nullptr, false},
    };
    // Each state that is passed in needs a row above, because the result of the search is
    // dereferenced without a test for the end.
    return *std::ranges::find(effects, state, &StateEffects::state);
}

bool GlobalController::SwitchGameState(GameState newState) {
    // Entering the same state again has no effects and raises no event.
    if (newState == InternalCurrentGameState) return false;
    const StateEffects& effects = EffectsOf(newState);
    if (Ref mixer = MixerSnapshotManager::Instance(); mixer && effects.snapshot) mixer->ChangeMixerSnapshot(*effects.snapshot);
    Ref game = GameController::Instance();
    if (game && effects.action) game->ToggleGameAction(effects.action == StateEffects::On);
    if (game && effects.execution) game->ToggleLevelExecution(effects.execution == StateEffects::On);
    // Runs after the squad and the timeline were switched, but before the level's own event, so
    // listeners of that event find the work of the enter method done.
    if (effects.enter) (this->*effects.enter)();
    if (game && effects.event) ((*game).*effects.event)();

    engine::Display::SetMaySleep(!effects.staysAwake);
    // The exchange stores the new state before the listeners run. On the way from GAMEPLAY to
    // PAUSED they receive both values in this order, and already read PAUSED from
    // InternalCurrentGameState.
    GameStateChanged(std::exchange(InternalCurrentGameState, newState), newState);
    return true;
}

// ---- on the way into certain states

void GlobalController::RememberLastLevel() {
    Ref game = GameController::Instance();
    Ref profile = UserProfile::Instance();
    // The ID goes into the save data of the selected faction's campaign. Without a level, a
    // profile or such save data, nothing is recorded.
    if (!game || !game->currentLevelData || !profile) return;
    auto* campaign = profile->GetCampaignSaveData(selectedFaction);
    if (campaign) campaign->lastPlayedLevelID = game->currentLevelData->DBItemID;
}

void GlobalController::SucceedInLevel() {
    if (Ref effects = ScreenEffects::Instance()) effects->HideWarningMessage(true);
    RememberLastLevel();
}

void GlobalController::ShowContinueScreen() {
    Ref screens = IngameScreenManager::Instance();
    if (screens) screens->ShowScreen(IngameScreenType::CONTINUE, ScreenTransitionType::SCALEUP, true);
}

void GlobalController::LoseGame() {
    if (Ref music = SnippetsHandler::Instance()) music->StopNow(true, false, false);
    if (Ref effects = ScreenEffects::Instance()) effects->HideWarningMessage(true);
    // Comes before SaveProfileData, so that the profile already holds this level's ID when it is
    // saved.
    RememberLastLevel();
    if (Ref profile = UserProfile::Instance()) profile->SaveProfileData(0);
    Ref screens = IngameScreenManager::Instance();
    // A game-over screen that is already fully visible is not stamped on again. If there is no
    // such screen object yet, the call goes ahead.
    if (screens && !(screens->screenGameOver && screens->screenGameOver->screenFullyVisible))
        screens->ShowScreen(IngameScreenType::GAME_OVER, ScreenTransitionType::STAMP, true);
}

// Stops the timeline, tells the listeners whether this is a restart, resets the players in the
// filled slots and saves the profile. Reading restartLevel also clears it, so one request counts
// for one departure only. Without a level controller none of this happens, and restartLevel keeps
// its value.
void GlobalController::LeaveLevel() {
    Ref game = GameController::Instance();
    if (!game) return;
    if (game->levelExecutionManager) game->levelExecutionManager->StopExecution();
    if (Ref area = BattleArea::Instance()) VaskUtil::DestroyChildren(*area->object, "AudioListener");
    (*GameController::onInbetweenLevel)(std::exchange(restartLevel, false));
    for (const std::shared_ptr<Player>& player : players)
        if (player) player->Reset();
    if (Ref profile = UserProfile::Instance()) profile->SaveProfileData(0);
}

} // namespace Vask
