#pragma once

#include "database/events/EventData_Camera.h"
#include "level/timeline/LevelEvent.h"

namespace Vask {

/// Changes the speed at which the ground and the fog scroll.
class Event_CamScroll : public LevelEventOf<EventData_CamScroll> {
protected:
    void Begin() override;
};

} // namespace Vask
