#include "flow/game/SuspensionManager.h"

#include "core/time/VaskTime.h"
#include "engine/app/Frame.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "flow/loading/LoadingScreen.h"
#include "frontend/demo/DemoMainMenuController.h"
#include "frontend/hub/MainMenuController.h"
#include "input/menus/MenuStack.h"
#include "story/cutscenes/StorybookController.h"

namespace Vask {

FIELDS(SuspensionManager, UpdateBaseMono)

// While this is true, nothing is paused. Loading goes on even if the window has no focus, and only the loading screen may stop
// the game's clocks or start them again.
static bool IsSceneLoading() {
    Ref screen = LoadingScreen::Instance();
    return screen && screen->IsLoadingScreenActive();
}

static bool IsInMenu() { return MainMenuController::Instance() || DemoMainMenuController::Instance(); }

static void PauseStorybook(bool pause) {
    Ref global = GlobalController::Instance();
    if (!global || global->InternalCurrentGameState != GameState::STORYBOOK) return;
    auto* storybook = engine::FindAnywhere<StorybookController>();
    if (storybook && storybook->storyBookIsPaused != pause) storybook->PauseStoryBook(pause);
}

void SuspensionManager::SuspendGame() {
    m_IsSuspended = true;
    Tick();
}

void SuspensionManager::ResumeGame() {
    m_IsSuspended = false;
    LetGo();
}

void SuspensionManager::PauseGame(bool pause) {
    m_IsConstrained = pause;
    pause ? Tick() : LetGo();
}

void SuspensionManager::HoldMenu() {
    if (!IsInMenu()) return;
    if (!menuInput.Holds()) menuInput = MenuStack::HoldInput();
    VaskTime::SetPause(true);
}

void SuspensionManager::LetGo() {
    if (IsUnseen()) return;
    menuInput.Release();
    if (IsSceneLoading()) return;
    if (IsInMenu()) VaskTime::SetPause(false);
    PauseStorybook(false);
}

void SuspensionManager::OnCreate() {
    Singleton::OnCreate();
    m_IsSuspended = !engine::Frame::HasFocus();
}

void SuspensionManager::OnFocus(bool hasFocus) {
    if (hasFocus) ResumeGame();
    else SuspendGame();
}

// Pauses the menu, storybook or level while nobody sees the game. Tries in every frame, because a level cannot be paused while it
// begins, or while its pause menu closes.
void SuspensionManager::Tick() {
    if (!IsUnseen() || IsSceneLoading()) return;
    HoldMenu();
    PauseStorybook(true);
    Ref game = GameController::Instance();
    if (game && game->isInitialized && !GlobalController::GameIsPaused) game->TogglePause();
}

} // namespace Vask
