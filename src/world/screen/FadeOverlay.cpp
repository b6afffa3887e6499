/*
 * Colours an image over the screen and fades it from one colour to another in UI time. Fade sets
 * up the state and LateTick carries it out, including an optional wait at the target and a second
 * fade back.
 */
#include "world/screen/FadeOverlay.h"

#include "core/VaskMath.h"
#include "core/time/VaskTime.h"
#include "engine/object/Fields.h"
#include "engine/ui/Image.h"
#include "flow/loading/LevelLoadingHelper.h"

namespace Vask {

FIELDS(FadeOverlay, Component)

void FadeOverlay::OnCreate() {
    // A Fade that was started before OnCreate keeps its colour.
    if (hasFaded) return;
    Ref settings = LevelLoadingHelper::Instance();
    Show(settings && settings->isPreviewLevel ? Color{1, 1, 1, 0} : BLACK);
}

void FadeOverlay::Show(Color color) {
    if (!fadeOverlay) fadeOverlay = object->GetOrAdd<engine::Image>();
    fadeOverlay->SetEnabled(true);
    fadeOverlay->color = color;
}

void FadeOverlay::Fade(Color from, Color to, float seconds, std::optional<Return> back) {
    Show(seconds > 0 ? from : to);
    fromColor = from;
    targetColor = to;
    duration = seconds;
    elapsedDuration = 0;
    afterwards = back;
    isFading = hasFaded = true;
}

Color FadeOverlay::GetCurrentColor() const { return fadeOverlay ? fadeOverlay->color : CLEAR; }
bool FadeOverlay::GetIsCovering() const { return GetIsActive() && VaskMath::Approximately(fadeOverlay->color.a, 1); }
bool FadeOverlay::GetIsActive() const { return fadeOverlay && fadeOverlay->IsEnabled(); }

void FadeOverlay::LateTick() {
    if (!isFading) return;
    const float step = VaskTime::gameUITimeInfo.deltaTime;      // 0 while the game is paused
    if (elapsedDuration < duration) {
        // Shown before the time is added, so the first step shows fromColor itself, and the target
        // comes exactly from the Show below.
        Show(VaskMath::Lerp(fromColor, targetColor, elapsedDuration / duration));
        elapsedDuration += step;
        return;
    }
    Show(targetColor);
    if (!afterwards) {
        isFading = false;
        // A transparent image is switched off, which also makes GetIsActive false.
        fadeOverlay->SetEnabled(targetColor.a > 0);
    } else if (afterwards->wait > 0) {
        afterwards->wait -= step;
    } else {
        const Return back = *afterwards;
        // The way back starts from the colour that was held during the wait.
        Fade(targetColor, back.color, back.duration);
    }
}

} // namespace Vask
