/*
 * Shows and hides the screens that lie over a running level, found by their type among the
 * manager's children. A screen counts as open from the moment it is shown, and its fade is only
 * for the eye. A cinematic transition first waits for the story's bars and then shows the screen
 * in the same way as the others.
 */
#include "frontend/IngameScreenManager.h"

#include "core/VaskTime.h"
#include "engine/object/Fields.h"
#include "engine/ui/CanvasGroup.h"
#include "story/CinematicBarsController.h"
#include "world/FadeOverlay.h"
#include "world/ScreenEffects.h"

namespace Vask {

FIELDS(IngameScreen, Component, screenTypeID)
FIELDS(IngameScreenManager, UpdateBaseMono, screenLevelResults, screenGameOver, screenBackground)

void IngameScreen::ShowScreen(ScreenTransitionType transitionType) {
    object->SetActive(true);
    if (transitionType != ScreenTransitionType::INSTANT) Start(FadeIn());
    screenHalfVisible = screenFullyVisible = true;
    // Called at once and not after the fade, so what a subclass does here happens while the screen
    // is still nearly transparent.
    OnFullyOpened();
}

Routine IngameScreen::FadeIn() {
    constexpr float duration = 0.3f;
    Ref group = object->GetOrAdd<engine::CanvasGroup>();
    // Uses the time of the UI. After 0.15 of the 0.3 seconds alpha is 0.5. The loop ends before it
    // writes 1, so the line after it does that.
    for (float time = 0; time < duration; time += VaskTime::generalUITimeInfo.deltaTime) {
        group->alpha = time / duration;
        co_await NextFrame();
    }
    group->alpha = 1;
}

void IngameScreen::HideScreen(ScreenTransitionType) {
    screenHalfVisible = screenFullyVisible = false;
    object->SetActive(false);
}

void IngameScreenManager::InitializeScreens() {
    for (IngameScreen* screen : object->GetAllInChildren<IngameScreen>(engine::WithInactive)) screen->object->SetActive(false);
}

void IngameScreenManager::ShowScreen(IngameScreenType screenType, ScreenTransitionType transitionType, bool show) {
    // Hidden screens are inactive, so without WithInactive the one to be shown would not be found.
    for (IngameScreen* screen : object->GetAllInChildren<IngameScreen>(engine::WithInactive)) {
        if (screen->screenTypeID != screenType) continue;
        if (show && transitionType == ScreenTransitionType::CINEMATIC) Start(ShowBehindBars(screen));
        else if (show) screen->ShowScreen(transitionType);
        else screen->HideScreen(transitionType);
    }
}

// The bars of the story close over the battle first.
Routine IngameScreenManager::ShowBehindBars(Ref<IngameScreen> screen) {
    Ref effects = ScreenEffects::Instance();
    // If the effects or the bars are missing, the screen appears without them.
    if (Ref bars = effects ? effects->cinematicBars : nullptr) {
        bars->CoverScreen(true, false);
        while (bars->currentBarState == CinematicBarState::MOVING_IN) co_await NextFrame();
    }
    screen->ShowScreen(ScreenTransitionType::CINEMATIC);
}

void IngameScreenManager::ShowScreenBG(Color fadeTo, float fadingTime) {
    // Starts from the current colour, so that a fade that interrupts another does not jump.
    if (screenBackground) screenBackground->Fade(screenBackground->GetCurrentColor(), fadeTo, fadingTime);
}

} // namespace Vask
