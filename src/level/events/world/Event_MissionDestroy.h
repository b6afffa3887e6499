#pragma once

#include "database/events/EventData_Missions.h"
#include "level/timeline/LevelEvent.h"

namespace Vask {

/// Somebody else bombs the first target of a destruction mission: at once, and then so many times more, evenly until its end.
class Event_MissionDestroy : public LevelEventOf<EventData_MissionDestroy> {
public:
    void UpdateMe() override;

protected:
    void Begin() override { OnEventFinished(record->eventDuration); }

private:
    int currentHitValue = 0;            // hits so far
};

} // namespace Vask
