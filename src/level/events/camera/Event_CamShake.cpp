/*
 * Starts a camera shake and reports an event time half a second longer than the shake: 2 seconds
 * of shaking give 2.5.
 */
#include "level/events/camera/Event_CamShake.h"

#include "engine/object/Fields.h"
#include "world/camera/CameraSystem.h"

namespace Vask {

FIELDS(Event_CamShake, LevelEvent)

void Event_CamShake::Begin() {
    constexpr float calmingDown = 0.5f;
    OnEventFinished(record->eventDuration + calmingDown);
    CameraSystem::Instance()->AddShakePattern(record->shakeStrength, record->eventDuration);
}

} // namespace Vask
