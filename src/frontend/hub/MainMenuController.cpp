#include "frontend/hub/MainMenuController.h"

#include "audio/MainMenuSoundHandler.h"
#include "content/DlcChangeManager.h"
#include "core/update/UpdateManager.h"
#include "engine/object/Fields.h"
#include "engine/sound/AudioSource.h"
#include "engine/ui/CanvasGroup.h"
#include "flow/game/GlobalController.h"
#include "flow/loading/GlobalFadeOverlay.h"
#include "flow/loading/LoadingScreen.h"
#include "flow/startup/StartupScene.h"

namespace Vask {

FIELDS(MainMenuController, UpdateBaseMono, m_GlobalFadeGroup, m_AudioListener)
METHODS(MainMenuController, StartLevel)

static constexpr float fadeTime = 0.5f;     // seconds

void MainMenuController::OnCreate() {
    Singleton::OnCreate();
    Ref global = GlobalController::Instance();
    if (Instance() != this || !global) return;
    StartupScene::sBackToSplash = false;
    global->startFromMainMenu = true;
    global->m_MenuLoadingStarted = false;
    global->ResetFontSize();
    isShown = !std::exchange(global->StartWithSplashMenu, false);
    if (m_GlobalFadeGroup) m_GlobalFadeGroup->alpha = isShown ? 1 : 0;
    global->SwitchGameState(GameState::MAIN_MENU);
    if (Ref updates = UpdateManager::Instance()) updates->Initialize();
}

void MainMenuController::StartMainMenu() {
    isShown = true;
    if (Ref music = MainMenuSoundHandler::Instance()) music->StartMainMenuTheme();
}

void MainMenuController::StartLevel(const std::string& levelGuid) {
    GlobalController::Instance()->levelToLoadGuid = levelGuid;
    LoadingScreen::Instance()->Initialize({}, false);
}

void MainMenuController::Tick() {
    if (!m_GlobalFadeGroup) return;
    if (isShown) m_GlobalFadeGroup->alpha = std::min(m_GlobalFadeGroup->alpha + engine::Time::step / fadeTime, 1.0f);
    Ref screen = LoadingScreen::Instance();
    const bool isCovered = (screen && screen->IsLoadingScreenActive()) || GlobalController::Instance()->globalFadeOverlay->IsFadedIn(true);
    m_GlobalFadeGroup->interactable = isShown && !m_BlockInput && !isCovered;
    if (!m_GlobalFadeGroup->interactable) return;
    LoadingScreen::BackToSplashIsActive = false;
    if (Ref contents = DlcChangeManager::Instance()) contents->CheckDlcChangesContinousInMainMenuAndGoBackToSplashIfReady();
}

} // namespace Vask
