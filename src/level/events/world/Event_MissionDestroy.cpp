/*
 * Passes forced hits to the destruction mission when they are due, at most one per update.
 */
#include "level/events/world/Event_MissionDestroy.h"

#include "engine/object/Fields.h"
#include "missions/kinds/Mission_Destruction.h"

namespace Vask {

FIELDS(Event_MissionDestroy, LevelEvent)

void Event_MissionDestroy::UpdateMe() {
    auto* mission = Mission::Current<Mission_Destruction>();
    // The count starts at 0, hence the <=: with 4 hits in 8 seconds, hits are due at 0, 2, 4, 6
    // and 8. The check for more than 0 also guards the division below.
    const bool hasHitsLeft = record && record->forcedHits > 0 && currentHitValue <= record->forcedHits;
    if (eventActive && mission && hasHitsLeft && finishTimer >= record->eventDuration / float(record->forcedHits) * float(currentHitValue)) {
        mission->ForcedDestruction(1, 1);
        ++currentHitValue;
    }
    LevelEvent::UpdateMe();
}

} // namespace Vask
