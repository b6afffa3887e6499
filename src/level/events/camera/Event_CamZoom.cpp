/*
 * Turns a zoom record into a camera pattern that either returns by itself or stays, with all times
 * set to 0 while a skip is running.
 */
#include "level/events/camera/Event_CamZoom.h"

#include "engine/object/Fields.h"
#include "story/cutscenes/SkipHandler.h"
#include "world/camera/CameraSystem.h"

namespace Vask {

FIELDS(Event_CamZoom, LevelEvent)

void Event_CamZoom::Begin() {
    Ref skip = SkipHandler::Instance();
    const float pace = skip && skip->m_SkippingStarted ? 0 : 1;
    const float duration = record->eventDuration * pace, in = record->eventTransitionIn * pace, out = record->eventTransitionOut * pace;
    Ref camera = CameraSystem::Instance();
    // The middle time is what the transitions leave over: duration 5, in 1 and out 1.5 give 2.5.
    if (record->zoomInAndOut) camera->AddZoomPattern(1 / record->zoomFactor, in, duration - (in + out), out, !record->isAbsolute);
    else camera->AddZoomPattern(1 / record->zoomFactor, in, !record->isAbsolute);
    OnEventFinished(duration);
}

} // namespace Vask
