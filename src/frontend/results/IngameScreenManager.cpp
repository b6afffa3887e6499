/*
 * Passes requests to show or hide on to the screens of the wanted type, and drives two independent
 * fades. A request for a fade only stores it; UpdateMe then carries it on until its end colour is
 * painted. InitializeScreens must run first, since ShowScreen searches the list that it fills.
 */
#include "frontend/results/IngameScreenManager.h"

#include "core/time/VaskTime.h"
#include "engine/object/Fields.h"
#include "engine/ui/Image.h"
#include "frontend/results/PlayerLevelDisplay.h"

namespace Vask {

FIELDS(IngameScreenManager, UpdateBaseMono, screenLevelResults, screenGameOver, screenContinue, screenCharacter, screenMpResults, screenBG,
       screenFadeOverlay, fadeOutColor, levelDisplay)

// Colours the picture. Disables it while it is transparent, because it would cost as much to draw as any other.
static void PaintCover(engine::Image& image, Color color) {
    image.color = color;
    image.SetEnabled(color.a > 0);
}

void IngameScreenManager::InitializeScreens() {
    // Includes inactive objects, because InitializeScreen switches the object of a screen off.
    const auto screens = object->GetAllInChildren<IngameScreen>(engine::WithInactive);
    ingameScreens.assign(screens.begin(), screens.end());
    for (IngameScreen* screen : screens) screen->InitializeScreen();
    if (levelDisplay) levelDisplay->Initialize();
    if (screenFadeOverlay) PaintCover(*screenFadeOverlay, fadeOutColor);
}

void IngameScreenManager::ShowScreen(IngameScreenType screenType, ScreenTransitionType transitionType, bool show) {
    for (const Ref<IngameScreen>& screen : ingameScreens) {
        if (!screen || screen->screenTypeID != screenType) continue;
        if (show) screen->ShowScreen(transitionType);
        else screen->HideScreen(transitionType);
    }
}

// ---- fades

void IngameScreenManager::ShowFadeOverlay(Color fadeTo, float fadingTime) {
    // The two times start out equal: the first stays as the fade's length, the second counts down.
    if (screenFadeOverlay) overlayFade = {screenFadeOverlay->color, fadeTo, fadingTime, fadingTime, true};
}

void IngameScreenManager::ShowScreenBG(Color fadeFrom, Color fadeTo, float fadingTime) {
    if (screenBG && !backgroundFade.isRunning && screenBG->color != fadeTo) backgroundFade = {fadeFrom, fadeTo, fadingTime, fadingTime, true};
}

void IngameScreenManager::ShowScreenBG(Color fadeTo, float fadingTime) {
    if (screenBG) ShowScreenBG(screenBG->color, fadeTo, fadingTime);
}

void IngameScreenManager::UpdateMe() {
    // A fade runs only if its picture existed when it was requested.
    if (overlayFade.isRunning) overlayFade.Update(*screenFadeOverlay);
    if (backgroundFade.isRunning) backgroundFade.Update(*screenBG);
}

void IngameScreenManager::Fade::Update(engine::Image& image) {
    // Painting comes before the countdown, so the first update shows `from`. With 0.1 of 0.5
    // seconds left, the share is 0.8. When no time is left, `to` is painted exactly; a fade of 0
    // seconds gets there at once, without a division.
    isRunning = timeLeft > 0;
    PaintCover(image, isRunning ? engine::Lerp(from, to, 1 - timeLeft / seconds) : to);
    timeLeft -= VaskTime::generalUITimeInfo.deltaTime;
}

} // namespace Vask
