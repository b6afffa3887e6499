#include "world/screen/FxColorOverlay.h"

#include "engine/base/Random.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Fields.h"

namespace Vask {

FIELDS(FxColorOverlay, void, fxColorID, screenFxRenderer)

static int DrawWholeNumber(Vec2 minMax) { return engine::Random::Looks().Int(engine::Truncate(minMax.x), engine::Truncate(minMax.y)); }

Color FxColorOverlay::GetColor() const { return screenFxRenderer->color; }

void FxColorOverlay::Fade(Color from, Color to, float lerpTime, bool fadeInAndOut) {
    isRunning = true;
    startColor = from;
    targetColor = to;
    timer = 0;
    duration = fadeInAndOut ? lerpTime / 2 : lerpTime;
    comesBack = fadeInAndOut;
    flickering.reset();
}

void FxColorOverlay::Flicker(Color to, float seconds, float fadingTime, Vec2 flashesMinMax, Vec2 pauseMinMax) {
    // The overlay gets its start colour back at the end. If it flickers already, the current colour may be that of a flash, so
    // the start colour of the running flicker is kept.
    Fade(flickering ? startColor : GetColor(), to, seconds, false);
    // The first series is as short as possible, because lightning may have flashed just before, and more than three flashes in a
    // second can cause an epileptic fit.
    flickering = {.fadingTime = fadingTime, .flashesMinMax = flashesMinMax, .pauseMinMax = pauseMinMax, .flashesLeft = engine::Truncate(flashesMinMax.x)};
}

void FxColorOverlay::Update(float step) {
    if (!isRunning) return;
    if (timer < duration) {
        screenFxRenderer->color = engine::Lerp(startColor, targetColor, flickering ? flickering->Advance(step) : timer / duration);
        timer += step;
        return;
    }
    screenFxRenderer->color = flickering ? startColor : targetColor;
    flickering.reset();
    isRunning = false;
    if (comesBack) Fade(targetColor, startColor, duration, false);
}

float FxColorOverlay::Flickering::Advance(float step) {
    const auto enter = [this](State next) {
        state = next;
        timer = 0;
    };
    if (state == RISE && timer >= fadingTime) {
        --flashesLeft;
        enter(FALL);
    } else if (state == FALL && timer >= fadingTime) {
        enter(flashesLeft > 0 ? RISE : PAUSE);
        if (state == PAUSE) {
            flashesLeft = DrawWholeNumber(flashesMinMax);
            pause = float(DrawWholeNumber(pauseMinMax));
        }
    } else if (state == PAUSE && timer > pause) {
        enter(RISE);
    }
    const float part = engine::Clamp01(timer / fadingTime);
    timer += step;
    return state == RISE ? part : state == FALL ? 1 - part : 0;
}

} // namespace Vask
