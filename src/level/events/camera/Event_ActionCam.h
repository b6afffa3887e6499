#pragma once

#include "database/events/EventData_Camera.h"
#include "level/timeline/LevelEvent.h"

namespace Vask {

/// Shakes the camera for a while, as if it were held by hand. It may zoom in steps, too.
class Event_ActionCam : public LevelEventOf<EventData_ActionCam> {
protected:
    void Begin() override;
};

} // namespace Vask
