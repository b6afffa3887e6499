#pragma once

#include "database/events/EventData_Camera.h"
#include "level/timeline/LevelEvent.h"

namespace Vask {

/// Ground and fog pass at another speed from now on.
class Event_CamScroll : public LevelEventOf<EventData_CamScroll> {
protected:
    void Begin() override;
};

} // namespace Vask
