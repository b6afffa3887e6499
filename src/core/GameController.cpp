#include "core/GameController.h"

#include "core/GlobalController.h"
#include "engine/object/Fields.h"

namespace Vask {

FIELDS(DifficultyModifier, void, dropScoreMod, playerLivesChange, extraLiveDropChance, bonusMedals)
FIELDS(GameController, UpdateBaseMono, useDeathCam, multiplayerModifier, difficultySettingsModifier)

GameState GameController::currentGameState() const { return GlobalController::Instance()->InternalCurrentGameState; }
bool GameController::SwitchGameState(GameState newState) { return GlobalController::Instance()->SwitchGameState(newState); }

const std::shared_ptr<VaskStopwatch>& GameController::PlayTimeStopwatch() const {
    return GlobalController::Instance()->PlaytimeStopwatch;
}

void GameController::TogglePause() {
    const bool isPaused = currentGameState() == GameState::PAUSED;
    if (!isPaused) prePauseGameState = currentGameState();
    SwitchGameState(isPaused ? prePauseGameState : GameState::PAUSED);
    GlobalController::GameIsPaused = !isPaused;
}

void GameController::ToggleGameAction(bool enabled) {
    playerMotionGameState = enabled;
    if (enabled) (*ReleasePlayerMotion)();
    wingmanShootingGameState = restShootingGameState = enabled;
}

} // namespace Vask
