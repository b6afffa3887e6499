/*
 * Starts a fade of the gameplay overlay to the record's color. The event finishes at once, while
 * the fade runs on for the record's duration.
 */
#include "level/events/stage/Event_GameplayScreenFade.h"

#include "engine/object/Fields.h"
#include "world/screen/GameplayScreenFxOverlay.h"
#include "world/screen/ScreenEffects.h"
#include "world/screen/ScreenFxCanvas.h"

namespace Vask {

FIELDS(Event_GameplayScreenFade, LevelEvent)

void Event_GameplayScreenFade::Begin() {
    ScreenEffects::Instance()->backgroundFx->gameplayScreenOverlay->FadeToColor(record->targetColor, record->eventDuration);
    OnEventFinished(0);
}

} // namespace Vask
