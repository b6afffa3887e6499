#include "frontend/IngameScreenManager.h"

#include "engine/object/Fields.h"
#include "world/FadeOverlay.h"

namespace Vask {

FIELDS(IngameScreen, Component, screenTypeID)
FIELDS(IngameScreenManager, UpdateBaseMono, screenLevelResults, screenGameOver, screenBackground)

void IngameScreen::ShowScreen(ScreenTransitionType) {
    object->SetActive(true);
    screenHalfVisible = screenFullyVisible = true;
    OnFullyOpened();
}

void IngameScreen::HideScreen(ScreenTransitionType) {
    screenHalfVisible = screenFullyVisible = false;
    object->SetActive(false);
}

void IngameScreenManager::InitializeScreens() {
    for (IngameScreen* screen : object->GetAllInChildren<IngameScreen>(engine::WithInactive)) screen->object->SetActive(false);
}

void IngameScreenManager::ShowScreen(IngameScreenType screenType, ScreenTransitionType transitionType, bool show) {
    for (IngameScreen* screen : object->GetAllInChildren<IngameScreen>(engine::WithInactive)) {
        if (screen->screenTypeID != screenType) continue;
        if (show) screen->ShowScreen(transitionType);
        else screen->HideScreen(transitionType);
    }
}

void IngameScreenManager::ShowScreenBG(Color fadeTo, float fadingTime) {
    if (screenBackground) screenBackground->Fade(screenBackground->GetCurrentColor(), fadeTo, fadingTime);
}

} // namespace Vask
