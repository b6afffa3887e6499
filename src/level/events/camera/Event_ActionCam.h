#pragma once

#include "database/events/EventData_Camera.h"
#include "level/timeline/LevelEvent.h"

namespace Vask {

/// Shakes the camera for a while, as if it were held by hand. Meanwhile the zoom may jump from one value to the next.
class Event_ActionCam : public LevelEventOf<EventData_ActionCam> {
protected:
    void Begin() override;
};

} // namespace Vask
