#pragma once

#include "database/events/EventData_World.h"
#include "level/timeline/LevelEvent.h"

namespace Vask {

/// Tints wingmen or the boss, for a while or for good. The timeline goes on at once.
class Event_ColorAction : public LevelEventOf<EventData_ColorAction> {
protected:
    void Begin() override;
};

} // namespace Vask
