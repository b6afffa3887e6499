/*
 * Gets a level going once the loading screen has gone: it turns on the audio listener, waits half
 * a second and marks the level as active.
 */
#include "level/LevelExecutionManager.h"

#include "core/GameController.h"
#include "core/LoadingScreen.h"
#include "database/LevelData.h"
#include "engine/object/Fields.h"
#include "engine/sound/AudioSource.h"

namespace Vask {

FIELDS(LevelExecutionManager, InitializableBehaviourBase)

void LevelExecutionManager::BlockExecution(bool block) {
    if (block) blockExecutionValue.Add();
    else blockExecutionValue.Release();
}

void LevelExecutionManager::StopExecution() {
    // Also ends an ExecuteLevel that is still waiting, which would otherwise set the flag to true
    // later.
    StopAll();
    levelExecutionIsActive = false;
}

Routine LevelExecutionManager::InitializeInternalAsync() {
    levelData = GameController::Instance()->currentLevelData;
    // Not awaited, so initialization finishes without waiting for the loading screen.
    Start(ExecuteLevel());
    co_return;
}

static bool IsLoadingScreenShown() {
    Ref loading = LoadingScreen::Instance();
    return loading && loading->IsLoadingScreenActive();
}

Routine LevelExecutionManager::ExecuteLevel() {
    co_await NextFrame();
    while (IsLoadingScreenShown()) co_await NextFrame();
    if (Ref ear = GameController::Instance()->audioListener) ear->SetEnabled(true);
    co_await Seconds(0.5);
    levelExecutionIsActive = true;
    Ref game = GameController::Instance();
    // Any other state that the game has reached by now is kept.
    if (game->currentGameState() == GameState::INBETWEEN_LEVEL) game->SwitchGameState(GameState::GAMEPLAY);
}

} // namespace Vask
