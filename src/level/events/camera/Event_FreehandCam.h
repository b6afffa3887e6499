#pragma once

#include "database/events/EventData_Camera.h"
#include "level/timeline/LevelEvent.h"

namespace Vask {

/// The camera travels along points, of which the first stands for where it is. It stays at the last until another event
/// fetches it.
class Event_FreehandCam : public LevelEventOf<EventData_FreehandCam> {
protected:
    void Begin() override;
    void GiveBack() override;

private:
    Routine Travel();

    bool isTravelling = false;
};

} // namespace Vask
