#pragma once

#include "database/events/EventData_Missions.h"
#include "level/timeline/LevelEvent.h"

namespace Vask {

/// Hits the first target of a destruction mission without the players: once at the start, then `forcedHits` times, evenly
/// until the event ends.
class Event_MissionDestroy : public LevelEventOf<EventData_MissionDestroy> {
public:
    void UpdateMe() override;

protected:
    void Begin() override { OnEventFinished(record->eventDuration); }

private:
    int currentHitValue = 0;            // hits so far
};

} // namespace Vask
