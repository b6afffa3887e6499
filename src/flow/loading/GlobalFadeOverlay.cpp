/*
 * Fades the cover with a small state machine that Tick drives until it is Idle again. FadeIn and
 * FadeOut pass through First alone; FadeInAndOut passes through First, Pause and Second. The
 * states share one timer, which starts over whenever the state changes.
 */
#include "flow/loading/GlobalFadeOverlay.h"

#include "core/VaskMath.h"
#include "core/time/VaskTime.h"
#include "engine/object/Fields.h"
#include "engine/object/Time.h"
#include "engine/ui/CanvasGroup.h"

namespace Vask {

FIELDS(GlobalFadeOverlay, Component, canvasGroup)

void GlobalFadeOverlay::FadeIn(float duration) {
    if (duration == 0) SetTo(1);
    else Fade(0, 1, duration);
}

void GlobalFadeOverlay::FadeOut(float duration) {
    if (duration == 0) SetTo(0);
    else Fade(1, 0, duration);
}

void GlobalFadeOverlay::SetTo(float opacity) {
    canvasGroup->alpha = opacity;
    isFadedIn = opacity == 1;
    fadingState = FadingState::Idle;
    fadingTimer = 0;
}

void GlobalFadeOverlay::Fade(float from, float to, float duration) {
    // Also ends a fade that is still running. A FadeOut starts from 1 here, which sets isFadedIn
    // until First is over.
    SetTo(from);
    initialValue = from;
    targetValue = to;
    fadeDuration = duration == -1 ? FADE_TIME : duration;
    fadeInAndOut = false;
    fadingState = FadingState::First;
}

void GlobalFadeOverlay::FadeInAndOut() {
    fadingTimer = 0;
    initialValue = 0;
    targetValue = 1;
    isFadedIn = false;
    fadeInAndOut = true;
    fadingState = FadingState::First;
}

bool GlobalFadeOverlay::IsFadedIn(bool totallyInvisible) const {
    return totallyInvisible ? !VaskMath::ApproximatelyZero(canvasGroup->alpha) : isFadedIn;
}

void GlobalFadeOverlay::Tick() {
    if (fadingState == FadingState::Idle) return;
    // Comes before the timer grows, so the first tick of a fade shows its exact starting opacity.
    Advance();
    // The cover must also fade during a pause, when only the clock of the menus goes on.
    fadingTimer += std::max(engine::Time::deltaTime, VaskTime::generalUITimeInfo.deltaTime);
}

void GlobalFadeOverlay::Advance() {
    const auto goTo = [this](FadingState next) {
        fadingState = next;
        fadingTimer = 0;
    };
    if (fadingState == FadingState::First && FadeStep(initialValue, targetValue)) {
        isFadedIn = VaskMath::Approximately(targetValue, 1);
        goTo(fadeInAndOut ? FadingState::Pause : FadingState::Idle);
    }
    // A change of state has just set the timer to 0, so Pause cannot end in the tick in which it
    // began.
    if (fadingState == FadingState::Pause && fadingTimer >= FADE_PAUSE) {
        isFadedIn = false;
        goTo(FadingState::Second);
    }
    if (fadingState == FadingState::Second && FadeStep(targetValue, initialValue)) goTo(FadingState::Idle);
}

bool GlobalFadeOverlay::FadeStep(float from, float to) {
    const bool isOver = fadingTimer >= fadeDuration;
    // With a duration of 0.5 and a timer of 0.125, the opacity is 0.25 towards black and 0.75 on
    // the way back. Past the end, the exact target is used, so a long frame cannot overshoot.
    canvasGroup->alpha = isOver ? to : VaskMath::Lerp(from, to, fadingTimer / fadeDuration);
    return isOver;
}

} // namespace Vask
