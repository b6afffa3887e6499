#include "frontend/results/IngameScreenManager.h"

#include "core/VaskMath.h"
#include "core/time/VaskTime.h"
#include "engine/object/Fields.h"
#include "engine/ui/CanvasGroup.h"
#include "story/cutscenes/CinematicBarsController.h"
#include "world/screen/FadeOverlay.h"
#include "world/screen/ScreenEffects.h"

namespace Vask {

FIELDS(IngameScreen, Component, screenTypeID, rootTransform)
FIELDS(IngameScreenManager, UpdateBaseMono, screenLevelResults, screenGameOver, screenCharacter, screenBackground)

void IngameScreen::ShowScreen(ScreenTransitionType transitionType) {
    object->SetActive(true);
    screenHalfVisible = screenFullyVisible = true;
    OnBeginOpen();
    if (transitionType == ScreenTransitionType::INSTANT) OnFullyOpened();
    else Start(ComeIn(transitionType));
}

namespace {

/// How a screen gets its size: two phases, and it ends at 1.
struct Growth {
    float start, middle;
    float first, second;            // seconds

    float Duration() const { return first + second; }
    float At(float time) const {
        return time < first ? VaskMath::Lerp(start, middle, time / first) : VaskMath::Lerp(middle, 1, (time - first) / second);
    }
};

Growth GrowthOf(ScreenTransitionType transitionType) {
    switch (transitionType) {
        case ScreenTransitionType::STAMP: return {5, 0.9f, 0.25f, 0.1f};
        case ScreenTransitionType::SCALEUP: return {0, 1.1f, 0.4f, 0.2f};
        default: return {1, 1, 0.2f, 0.1f};
    }
}

} // namespace

Routine IngameScreen::ComeIn(ScreenTransitionType transitionType) {
    constexpr float fadeTime = 0.25f;
    const Growth growth = GrowthOf(transitionType);
    Ref group = object->GetOrAdd<engine::CanvasGroup>();
    for (float time = 0; time < growth.Duration(); time += VaskTime::generalUITimeInfo.deltaTime) {
        group->alpha = std::min(time / fadeTime, 1.0f);
        if (rootTransform) rootTransform->SetLocalScale(growth.At(time));
        co_await NextFrame();
    }
    if (rootTransform) rootTransform->SetLocalScale(1);
    OnFullyOpened();
}

void IngameScreen::HideScreen(ScreenTransitionType) {
    screenHalfVisible = screenFullyVisible = false;
    object->SetActive(false);
}

void IngameScreenManager::InitializeScreens() {
    for (IngameScreen* screen : object->GetAllInChildren<IngameScreen>(engine::WithInactive)) screen->InitializeScreen();
}

void IngameScreenManager::ShowScreen(IngameScreenType screenType, ScreenTransitionType transitionType, bool show) {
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
    if (Ref bars = effects ? effects->cinematicBars : nullptr) {
        bars->CoverScreen(true, false);
        while (bars->currentBarState == CinematicBarState::MOVING_IN) co_await NextFrame();
    }
    screen->ShowScreen(ScreenTransitionType::CINEMATIC);
}

void IngameScreenManager::ShowScreenBG(Color fadeTo, float fadingTime) {
    if (screenBackground) screenBackground->Fade(screenBackground->GetCurrentColor(), fadeTo, fadingTime);
}

} // namespace Vask
