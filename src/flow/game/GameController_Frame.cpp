/*
 * Does the controller's work in every frame, runs the pause menu and slow motion, and answers
 * which side may do what. UpdateMe reads the players' presses first and then, unless time is
 * paused, moves the deaths and the slow motion on. TogglePause works on whichever menu is in front
 * and remembers the state to return to in prePauseGameState. Allows combines two things: the block
 * counts found by HoldersOf, and the game state, partly through the flag that ToggleGameAction
 * sets.
 */
#include "flow/game/GameController.h"

#include "audio/MixerSnapshotManager.h"
#include "core/time/VaskTime.h"
#include "engine/base/Log.h"
#include "engine/input/Input.h"
#include "engine/input/Pad.h"
#include "engine/particles/ParticleSystem.h"
#include "flow/game/GlobalController.h"
#include "flow/loading/LoadingScreen.h"
#include "frontend/options/Popup_Options.h"
#include "frontend/popups/BackToMenuPopup.h"
#include "frontend/popups/PopupManager.h"
#include "frontend/popups/Popup_PauseMenu.h"
#include "frontend/results/IngameScreenManager.h"
#include "hud/labels/GameplayInfoHandler.h"
#include "input/Player.h"
#include "input/PlayerInput.h"
#include "input/menus/MenuStack.h"
#include "input/vibration/VibrationManager.h"
#include "level/timeline/LevelExecutionManager.h"
#include "motion/MotionHandler.h"
#include "skills/pilot/PilotSkill.h"
#include "story/cutscenes/CinematicBarsController.h"
#include "tools/debug/Popup_DebugMenu.h"
#include "world/screen/ScreenEffects.h"

#include <algorithm>

namespace Vask {

using engine::Input;

void GameController::UpdateMe() {
    if (!isInitialized) return;
    // Both input steps come before the check for a pause, because a press must still close the
    // pause menu or answer an end screen while time stands still.
    HandlePauseInput();
    HandleEndScreenInput();
    if (VaskTime::isPaused) return;         // true while the pause menu closes or a tutorial box is open, too
    if (playerDeathState != NobodyDies) HandleSinglePlayerDeath();
    if (!dyingPlayers.empty()) HandleMultiplayerDeath();
    UpdateTimeSlowDown();
}

// ---- what players press

bool GameController::DoesAnyPlayer(bool (PlayerInput::*press)() const) const {
    // A place in the list can be empty, and a player can be without input; both count as not
    // pressing.
    return std::ranges::any_of(GlobalController::Instance()->players, [press](const std::shared_ptr<Player>& player) {
        return player && player->input && ((*player->input).*press)();
    });
}

void GameController::HandlePauseInput() {
    const GameState state = currentGameState();
    // PLAYER_DYING is not among these states, so no press opens the pause menu during the last
    // player's death.
    if (state != GameState::GAMEPLAY && state != GameState::CUTSCENE && state != GameState::PAUSED) return;
    if (MenuStack::HasChanged()) return;        // the same press has just opened or closed a menu
    const bool pause = DoesAnyPlayer(&PlayerInput::GetPause);
    const bool back = DoesAnyPlayer(&PlayerInput::GetBackPressed);
    if (pause) TogglePause();
    if (!back || !popupManager) return;
    // Unlike the pause button, the back button only acts while one of these popups is active, so
    // on its own it never opens the pause menu.
    const Ref<Popup> closable[] = {popupManager->popup_DebugMenu, popupManager->popup_Options, popupManager->popup_PauseMenu};
    if (std::ranges::any_of(closable, [](const Ref<Popup>& popup) { return popup && popup->popupIsActive; })) TogglePause();
}

void GameController::HandleEndScreenInput() {
    Ref screens = IngameScreenManager::Instance();
    if (!screens || !MenuStack::IsEmpty()) return;      // the press is for the open menu
    // Only the first player's buttons count on the end screens, while a touch may come from
    // anybody.
    const std::shared_ptr<Player>& first = GlobalController::Instance()->players.front();
    const bool touch = Input::AnyFingerWentDown();
    const bool action = first && first->input && first->input->GetActionAPressed();
    const bool back = first && first->input && first->input->GetBackPressed();
    // The end screens count up what the run has earned. Each of these calls cuts the count short. When the demo's results are
    // shown in full, a further press opens the demo's menu.
    if (Ref results = screens->screenLevelResults; results && results->screenFullyVisible) {
        if (action || touch) results->OnPressedMenu();
        if (back) results->OnPressedRestart();
    }
    if (Ref defeat = screens->screenGameOver; defeat && defeat->screenFullyVisible) {
        // The buttons are swapped compared with the results above: here back leads to the menu and
        // action restarts. A touch means the menu on both screens.
        if (back || touch) defeat->OnPressedMenu();
        if (action) defeat->OnPressedRestart();
    }
}

static bool HasButtonGoneDown(const engine::Pad* pad) {
    // Tries the controls by number up to and including Menu; one with a higher number would not be
    // noticed.
    for (int button = 0; button <= int(engine::PadControl::Menu); ++button)
        if (pad->WentDown(engine::PadControl(button))) return true;
    return false;
}

bool GameController::GetAnyInputStarted() const {
    return Input::AnyWentDown() || Input::AnyFingerWentDown() || std::ranges::any_of(engine::Pad::All(), &HasButtonGoneDown);
}

// ---- the pause

bool GameController::MayTogglePause() const {
    using enum GameState;
    static constexpr GameState unpausable[] = {CONTINUE_SCREEN, GAME_OVER,        LEVEL_SUCCESS,   RESULTS_SCREEN,
                                               GAME_OVER_SCREEN, INBETWEEN_LEVEL, LEVEL_START};
    Ref loading = LoadingScreen::Instance();
    if ((loading && loading->IsLoadingScreenActive()) || std::ranges::count(unpausable, currentGameState()) > 0) return false;
    // TogglePause relies on this check and uses popupManager and the pause menu without testing
    // them again.
    if (!popupManager || !popupManager->popup_PauseMenu || popupManager->IsTransitionActive()) return false;
    if (popupManager->popup_BackToMenu && popupManager->popup_BackToMenu->GetIsUpdating()) return false;
    return !popupManager->popup_PauseMenu->HasScreenInFront();
}

// Each call closes one layer, from the front to the back. With the skill screen open in the debug
// menu, the first call closes the skills, the second the debug menu, and only a later one reaches
// the pause menu.
void GameController::TogglePause() {
    if (!MayTogglePause()) return;
    if (Ref debug = popupManager->popup_DebugMenu; debug && debug->popupIsActive) {
        if (debug->m_SkillScreen && debug->m_SkillScreen->IsActiveSelf()) debug->CloseSkills();
        else debug->Close();
        return;
    }
    if (Ref options = popupManager->popup_Options; options && options->popupIsActive) return options->Close();
    Ref info = GameplayInfoHandler::Instance();
    // Stands below the debug and options menus, so these can still be closed while a tutorial box
    // or the quality display is active.
    if (info && (info->tutorialBoxActive || info->qualityDisplayActive)) return;

    Ref menu = popupManager->popup_PauseMenu;
    // Read once, before the popup opens or closes, because the lines at the end need the direction
    // of the change and not the popup's new state.
    const bool opens = !menu->popupIsActive;
    if (opens) {
        // Must come before the switch, after which the current state would be PAUSED and the way
        // back would be lost.
        prePauseGameState = currentGameState();
        SwitchGameState(GameState::PAUSED);
        popupManager->OpenPopup(menu.Get(), Popup::ShowType::FADE, 0.4f);
    } else {
        menu->Close();
        Ref mixer = MixerSnapshotManager::Instance();
        const SnapshotType mix = mixer ? mixer->unpausedSnapshotType : SnapshotType::GAMEPLAY;
        // Goes straight to the global controller, because this class's own SwitchGameState would
        // only put the state off until after the pause.
        GlobalController::Instance()->SwitchGameState(prePauseGameState);
        // Brings back the sound mix from before the pause. It may be the mix of a skill, which can only follow GAMEPLAY, so
        // GAMEPLAY comes first. If the level is ending, its mix stays.
        if (mixer && mixer->currentSnapshotType != SnapshotType::END)
            for (const SnapshotType next : {SnapshotType::GAMEPLAY, mix}) mixer->ChangeMixerSnapshot(next);
    }
    VibrationManager::TogglePaused(opens);
    menu->ShowDarkeningCanvas(opens);
    GlobalController::GameIsPaused = opens;
}

void GameController::OpenOptionsMenu() { popupManager->OpenPopup(popupManager->popup_Options.Get(), Popup::ShowType::ROTATE, 0.2f); }
void GameController::OpenDebugMenu() { popupManager->OpenPopup(popupManager->popup_DebugMenu.Get(), Popup::ShowType::ROTATE, 0.2f); }

// ---- who may move and shoot

void GameController::ToggleGameAction(bool enabled) {
    // Set before the event is raised, so that a listener who asks Allows already gets the new
    // answer.
    gameActionAllowed = enabled;
    if (enabled && !ReleasePlayerMotion->IsEmpty()) {
        engine::LogInfo("toggleGameAction");
        (*ReleasePlayerMotion)();
    }
}

// Two of the counts live in PilotSkill and MotionHandler, so a block that is added there also
// holds the side here, and the other way round. The rest are in the table of this controller.
engine::BlockCount& GameController::HoldersOf(Side side, Freedom freedom) const {
    if (side == Side::SQUAD && freedom == Freedom::USE_SKILLS) return *PilotSkill::globalSkillBlocks;
    if (side == Side::REST && freedom == Freedom::MOVE) return *MotionHandler::blockRestMotion;
    return holders[std::size_t(side)][std::size_t(freedom)];
}

// No engine::Block stands behind this, so nothing releases it by itself: two calls with true need
// two with false.
void GameController::SetHeld(Side side, Freedom freedom, bool isHeld) {
    if (isHeld) HoldersOf(side, freedom).Add();
    else HoldersOf(side, freedom).Release();
}

// A block outweighs the game state: while one is held, the answer is no, whatever the state
// allows.
bool GameController::Allows(Side side, Freedom freedom) const {
    if (HoldersOf(side, freedom).Blocked()) return false;
    switch (freedom) {
        case Freedom::STEER: return gameActionAllowed;
        // Other units may dodge even while ToggleGameAction forbids the squad to; only a block
        // stops them.
        case Freedom::DODGE: return gameActionAllowed || side == Side::REST;
        case Freedom::USE_SKILLS: return currentGameState() == GameState::GAMEPLAY;
        case Freedom::FIRE: {
            // While the cinematic bars move or hide the battle, units outside the squad may not shoot, because players would not
            // see shots that come from behind the bars.
            Ref effects = ScreenEffects::Instance();
            const bool isCovered = side == Side::REST && effects && effects->cinematicBars && effects->cinematicBars->CurrentlyCovering();
            return gameActionAllowed && !isCovered;
        }
        // MOVE ends up here, so for the other units only the block count decides about it.
        default: return true;
    }
}

// ---- slow motion

void GameController::TriggerTimeSlowDown(float slowdownDuration, const std::vector<engine::ParticleSystem*>& excludedFxObjects) {
    static constexpr float slowness = 0.25f;
    // A second call during the slow motion skips this part, so the time scale and the timeline's
    // block are set once and UpdateTimeSlowDown can undo them once. Only the timer changes, even
    // to a shorter time: with 3 seconds left, a call with 1 ends it after 1.
    if (!timeSlowdownActive) {
        timeSlowdownActive = true;
        timeSlowdownChangeTask = VaskTime::gameplayAndFX.ChangeTimeScale(slowness, 0.25f, -1);
        if (levelExecutionManager) levelExecutionManager->BlockExecution(true);
    }
    // 1 / 0.25 gives 4, and 4 times the slowed pace of 0.25 is 1, the normal pace. The list must
    // not contain null.
    for (engine::ParticleSystem* effect : excludedFxObjects) effect->simulationSpeed = 1 / slowness;
    timeSlowdownTimer = slowdownDuration;
}

void GameController::UpdateTimeSlowDown() {
    if (!timeSlowdownActive) return;
    // Counts in unscaled time, because at a quarter of the speed 2 seconds would last 8. During a
    // pause UpdateMe does not get this far, so the count waits.
    timeSlowdownTimer -= engine::Time::unscaledDeltaTime;
    if (timeSlowdownTimer > 0) return;
    timeSlowdownActive = false;
    if (levelExecutionManager) levelExecutionManager->BlockExecution(false);
    // Ends just the change that TriggerTimeSlowDown began, and empties the member so that no
    // finished task is kept.
    VaskTime::gameplayAndFX.EndModification(std::exchange(timeSlowdownChangeTask, nullptr));
}

} // namespace Vask
