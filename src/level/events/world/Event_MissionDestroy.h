#pragma once

#include "database/events/EventData_Missions.h"
#include "level/timeline/LevelEvent.h"

namespace Vask {

/// Counts hits on the first target of a destruction mission, though nobody fires at it: one at the start, then `forcedHits`
/// more, spread evenly over the event's duration. If `forcedHits` is 0, it counts none.
class Event_MissionDestroy : public LevelEventOf<EventData_MissionDestroy> {
public:
    void UpdateMe() override;

protected:
    void Begin() override { OnEventFinished(record->eventDuration); }

private:
    int currentHitValue = 0;            // hits so far
};

} // namespace Vask
