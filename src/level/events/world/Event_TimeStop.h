#pragma once

#include "database/events/EventData_World.h"
#include "level/timeline/LevelEvent.h"

namespace Vask {

/// Time seems to stand, or goes on again: the picture flickers, the weather hangs in the air, and perhaps army, drones and
/// companions too. The clocks are not touched.
class Event_TimeStop : public LevelEventOf<EventData_TimeStop> {
protected:
    void Begin() override;
};

} // namespace Vask
