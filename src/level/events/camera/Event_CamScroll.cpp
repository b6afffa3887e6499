/*
 * Passes the speed and duration of one record to both the fog and the background scroll, so that
 * the two change together, and hands the same duration to OnEventFinished.
 */
#include "level/events/camera/Event_CamScroll.h"

#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "world/camera/CameraSystem.h"
#include "world/weather/WeatherManager.h"

namespace Vask {

FIELDS(Event_CamScroll, LevelEvent)

void Event_CamScroll::Begin() {
    if (Ref weather = GameController::Instance()->weatherManager) weather->UpdateFogSpeed(record->speed, record->eventDuration);
    CameraSystem::Instance()->ChangeBackgroundScrollSpeed(record->speed, record->eventDuration);
    OnEventFinished(record->eventDuration);
}

} // namespace Vask
