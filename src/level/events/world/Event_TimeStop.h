#pragma once

#include "database/events/EventData_World.h"
#include "engine/base/BlockCount.h"
#include "engine/base/Static.h"
#include "level/timeline/LevelEvent.h"

namespace Vask {

class Aircraft;

/// Makes time seem to stand still, or go on again: the picture flickers, and the weather hangs in the air. Clocks, enemies and
/// pilots go on as usual. With `freezeAllNonWingman`, the squad's helpers stand still, such as its army and drones.
class Event_TimeStop : public LevelEventOf<EventData_TimeStop> {
protected:
    void Begin() override;

private:
    static void FreezeInTime(Aircraft& aircraft, bool freeze);

    /// Keep units still, until an event with `freezeAllNonWingman` lets time go on.
    static inline engine::LevelStatic<engine::Blocks> frozen;
};

} // namespace Vask
