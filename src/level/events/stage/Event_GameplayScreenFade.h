#pragma once

#include "database/events/EventData_Story.h"
#include "level/timeline/LevelEvent.h"

namespace Vask {

/// Tints the playfield. The timeline does not wait for it.
class Event_GameplayScreenFade : public LevelEventOf<EventData_GameplayScreenFade> {
protected:
    void Begin() override;
};

} // namespace Vask
