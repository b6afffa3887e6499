/*
 * Switches the map's lights once, or flips them for the event's duration and then sets the wanted
 * state.
 */
#include "level/events/world/Event_NightLightToggle.h"

#include "core/time/VaskTime.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "world/background/LevelBackgroundManager.h"

namespace Vask {

FIELDS(Event_NightLightToggle, LevelEvent)

static void ShowNightLights(bool show) {
    if (Ref game = GameController::Instance(); game && game->levelBackgroundManager) game->levelBackgroundManager->ShowBackgroundLights(show);
}

void Event_NightLightToggle::Begin() {
    if (record->flickering) Start(FlickeringLightsCoroutine(record->toggle, record->eventDuration));
    else ShowNightLights(record->toggle);
    OnEventFinished(record->eventDuration);
}

void Event_NightLightToggle::GiveBack() {
    // If the event is stopped while active, the lights may be caught in mid-flicker, so the wanted
    // state is set here.
    if (eventActive) ShowNightLights(record->toggle);
}

Routine Event_NightLightToggle::FlickeringLightsCoroutine(bool show, float duration) {
    constexpr float flickerRate = 0.1f;     // seconds between two changes
    bool areOn = show;
    for (float timer = 0, nextFlip = 0; timer < duration; co_await NextFrame()) {
        timer += VaskTime::levelExecution.deltaTime;
        if (timer <= nextFlip) continue;
        // Moves on by a fixed step, not from the current time, so a long frame does not shift the
        // rhythm. Each frame flips once at most.
        nextFlip += flickerRate;
        areOn = !areOn;
        ShowNightLights(areOn);
    }
    // The last flip may have left the lights in the wrong state.
    ShowNightLights(show);
}

} // namespace Vask
