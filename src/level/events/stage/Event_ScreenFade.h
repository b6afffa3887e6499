#pragma once

#include "database/events/EventData_Story.h"
#include "level/timeline/LevelEvent.h"

namespace Vask {

/// Fades the picture, or only the battle without the HUD, to a colour, and perhaps back.
class Event_ScreenFade : public LevelEventOf<EventData_ScreenFade> {
protected:
    void Begin() override;
};

} // namespace Vask
