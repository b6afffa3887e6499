#pragma once

#include "database/events/EventData_World.h"
#include "level/timeline/LevelEvent.h"

namespace Vask {

/// Blends the map to another light.
class Event_LevelColorChange : public LevelEventOf<EventData_LevelColorChange> {
protected:
    void Begin() override;
};

} // namespace Vask
