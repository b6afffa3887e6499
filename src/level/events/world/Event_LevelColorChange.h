#pragma once

#include "database/events/EventData_World.h"
#include "level/timeline/LevelEvent.h"

namespace Vask {

/// Fades the map to another tint and saturation.
class Event_LevelColorChange : public LevelEventOf<EventData_LevelColorChange> {
protected:
    void Begin() override;
};

} // namespace Vask
