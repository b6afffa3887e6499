#pragma once

#include "database/events/EventData_Camera.h"
#include "level/timeline/LevelEvent.h"

namespace Vask {

/// Zooms the camera in or out, for a while or from now on.
class Event_CamZoom : public LevelEventOf<EventData_CamZoom> {
protected:
    void Begin() override;
};

} // namespace Vask
