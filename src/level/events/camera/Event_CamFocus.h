#pragma once

#include "database/events/EventData_Camera.h"
#include "level/timeline/LevelEvent.h"

namespace Vask {

/// The camera goes to somebody or something, follows it, and comes back or not. Without such a thing it stays.
class Event_CamFocus : public LevelEventOf<EventData_CamFocus> {
protected:
    void Begin() override;
};

} // namespace Vask
