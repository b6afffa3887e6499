/*
 * Hands a new density and a new colour for one altitude to the CloudManager, each only if its flag
 * is set. The event lasts equally long if there are no clouds.
 */
#include "level/events/world/Event_ChangeCloudDensity.h"

#include "engine/object/Fields.h"
#include "world/weather/CloudManager.h"

namespace Vask {

FIELDS(Event_ChangeCloudDensity, LevelEvent)

void Event_ChangeCloudDensity::Begin() {
    if (Ref clouds = CloudManager::Instance()) {
        const Vec3& color = record->m_NewCloudColor;
        if (record->m_UpdateCloudDensity) clouds->SetDensity(record->m_TargetAltitude, record->m_NewCloudDensity, record->eventDuration);
        if (record->m_UpdateCloudColor)
            clouds->SetColor(record->m_TargetAltitude, {color.x, color.y, color.z, record->m_NewCloudColorAlpha}, record->eventDuration);
    }
    // A negative duration finishes the event at once.
    OnEventFinished(std::max(0.0f, record->eventDuration));
}

} // namespace Vask
