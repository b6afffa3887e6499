#pragma once

#include "database/events/EventData_World.h"
#include "level/timeline/LevelEvent.h"

namespace Vask {

/// Changes the density or the colour of the clouds at one altitude.
class Event_ChangeCloudDensity : public LevelEventOf<EventData_ChangeCloudDensity, true> {
protected:
    void Begin() override;
};

} // namespace Vask
