#pragma once

#include "database/events/EventData_World.h"
#include "engine/base/BlockCount.h"
#include "engine/base/Static.h"
#include "level/timeline/LevelEvent.h"

namespace Vask {

class Aircraft;

/// Time seems to stand, or goes on again: the picture flickers, the weather hangs in the air, and perhaps army, drones and
/// companions too. The clocks are not touched.
class Event_TimeStop : public LevelEventOf<EventData_TimeStop> {
protected:
    void Begin() override;

private:
    static void FreezeInTime(Aircraft& aircraft, bool freeze);

    static inline engine::LevelStatic<engine::Blocks> frozen;       // until the event that lets time go on
};

} // namespace Vask
