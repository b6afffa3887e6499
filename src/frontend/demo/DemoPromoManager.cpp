/*
 * Fits the promotion screen into the demo: leaving it leads to the demo's menu.
 */
#include "frontend/demo/DemoPromoManager.h"

#include "audio/MainMenuSoundHandler.h"
#include "engine/object/Fields.h"
#include "frontend/demo/DemoMainMenuController.h"

namespace Vask {

FIELDS(DemoPromoManager, DlcPromoScreenManager)

void DemoPromoManager::Leave() {
    // The menu comes in only after this screen's transition out has ended.
    DemoMainMenuController::Instance()->OpenNextScreen(DemoMenuState::MENU, this);
    MainMenuSoundHandler::PlayButtonBack();
}

void DemoPromoManager::OnShoulder(const Ref<ClickArrow>& arrow) {
    PauseVideo();
    DlcPromoScreenManager::OnShoulder(arrow);
}

} // namespace Vask
