#pragma once

#include "database/events/EventData_World.h"
#include "level/timeline/LevelEvent.h"

namespace Vask {

/// More or fewer clouds at one altitude, or clouds of another colour.
class Event_ChangeCloudDensity : public LevelEventOf<EventData_ChangeCloudDensity, true> {
protected:
    void Begin() override;
};

} // namespace Vask
