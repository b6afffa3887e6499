#include "flow/game/SuspensionManager.h"

#include "core/time/VaskTime.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "frontend/demo/DemoMainMenuController.h"
#include "frontend/hub/MainMenuController.h"
#include "story/cutscenes/StorybookController.h"

namespace Vask {

FIELDS(SuspensionManager, UpdateBaseMono)

static void PauseMenu(bool pause) {
    Ref menu = MainMenuController::Instance();
    if (menu) menu->m_BlockInput = pause;
    if (menu || DemoMainMenuController::Instance()) VaskTime::SetPause(pause);
}

static void PauseStorybook(bool pause) {
    Ref global = GlobalController::Instance();
    if (!global || global->InternalCurrentGameState != GameState::STORYBOOK) return;
    auto* storybook = engine::FindAnywhere<StorybookController>();
    if (storybook && storybook->storyBookIsPaused != pause) storybook->PauseStoryBook(pause);
}

void SuspensionManager::SuspendGame() {
    PauseMenu(true);
    PauseStorybook(true);
    Ref game = GameController::Instance();
    if (game && game->currentGameState() != GameState::PAUSED) game->TogglePause();
}

void SuspensionManager::ResumeGame() {
    PauseMenu(false);
    PauseStorybook(false);
}

void SuspensionManager::PauseGame(bool pause) {
    m_IsConstrained = pause;
    PauseMenu(pause);
    if (!pause) PauseStorybook(false);
}

void SuspensionManager::OnFocus(bool hasFocus) {
    if (hasFocus) ResumeGame();
    else SuspendGame();
}

void SuspensionManager::Tick() {
    if (!m_IsConstrained) return;
    Ref game = GameController::Instance();
    if (game && !GlobalController::GameIsPaused) game->TogglePause();
    PauseStorybook(true);
}

} // namespace Vask
