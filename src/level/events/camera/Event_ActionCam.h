#pragma once

#include "database/events/EventData_Camera.h"
#include "level/timeline/LevelEvent.h"

namespace Vask {

/// The camera is held by hand for a while: it shivers, and may zoom in steps.
class Event_ActionCam : public LevelEventOf<EventData_ActionCam> {
protected:
    void Begin() override;
};

} // namespace Vask
