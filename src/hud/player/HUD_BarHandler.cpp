/*
 * Runs a timed fill on an Image. TriggerBarFill resets the bar and starts it, then LateTick
 * advances it each frame through Run until the time is up. UpdateTimer can override the elapsed
 * time between frames, and Stop ends the run and hides the Image.
 */
#include "hud/player/HUD_BarHandler.h"

#include "core/time/VaskTime.h"
#include "engine/object/Fields.h"
#include "engine/ui/Image.h"
#include "flow/game/GameController.h"

namespace Vask {

FIELDS(HUD_BarHandler, Component, startColor, endColor, maxFillAmountMod, hideBarWhenFull, fillDuration, fillTimerSpeed)

HUD_BarHandler::HUD_BarHandler() : timeRef(&VaskTime::gameUITimeInfo) {}

engine::Image* HUD_BarHandler::BarImage() const { return object->Get<engine::Image>(); }

void HUD_BarHandler::OnCreate() {
    engine::Image* bar = BarImage();
    if (!bar || wasUsed) return;
    bar->fillAmount = maxFillAmountMod;
    bar->color = endColor;
}

void HUD_BarHandler::TriggerBarFill(float duration, bool reverse) {
    ResetBarFill(reverse, duration);
    startFilling = true;
    reverseFill = reverse;
    if (engine::Image* bar = BarImage()) {
        // Undoes the hiding by Stop or by LateTick after an earlier run.
        bar->SetEnabled(true);
        bar->color = startColor;
    }
}

void HUD_BarHandler::ResetBarFill(bool reverse, float newTimer) {
    wasUsed = true;
    fillTimer = 0;
    if (newTimer != -1) fillDuration = newTimer;
    if (engine::Image* bar = BarImage()) bar->fillAmount = reverse ? maxFillAmountMod : 0;
}

void HUD_BarHandler::UpdateTimer(float newTimer) {
    // The timer counts elapsed seconds: with a duration of 5, 2 seconds left become 3.
    fillTimer = fillDuration - newTimer;
    updateTimer = true;
}

void HUD_BarHandler::Stop() {
    wasUsed = true;
    startFilling = false;
    if (engine::Image* bar = BarImage()) bar->SetEnabled(false);
}

void HUD_BarHandler::LateTick() {
    engine::Image* bar = BarImage();
    if (!bar) return;
    if (startFilling) {
        const Ref<GameController> game = GameController::Instance();
        // Returning early keeps updateTimer set, so a time given during a pause still counts
        // afterwards.
        if (blockFilling || (game && !game->IsShootingForWingmanAllowed())) return;
        Run(*bar);
    }
    // Run may just have cleared startFilling, so a finished bar disappears in the same frame.
    if (!startFilling && hideBarWhenFull) bar->SetEnabled(false);
    updateTimer = false;
}

void HUD_BarHandler::Run(engine::Image& bar) {
    // Checked before the division, so a bar triggered with duration 0 ends here.
    if (fillTimer >= fillDuration) {
        bar.fillAmount = reverseFill ? 0 : maxFillAmountMod;
        bar.color = endColor;
        fillTimer = 0;
        startFilling = false;
        return;
    }
    if (!updateTimer) fillTimer += timeRef->deltaTime * fillTimerSpeed;
    const float done = fillTimer / fillDuration;
    bar.fillAmount = maxFillAmountMod * (reverseFill ? 1 - done : done);
    bar.color = Lerp(startColor, endColor, bar.fillAmount);
}

} // namespace Vask
