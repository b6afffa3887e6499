#pragma once

#include "database/events/EventData_Camera.h"
#include "level/timeline/LevelEvent.h"

namespace Vask {

/// Shakes the picture.
class Event_CamShake : public LevelEventOf<EventData_CamShake> {
protected:
    void Begin() override;
};

} // namespace Vask
