#pragma once

#include "database/events/EventData_Camera.h"
#include "level/timeline/LevelEvent.h"

namespace Vask {

/// Moves the camera from point to point. The first point is skipped, because it stands for where the camera is already. The
/// camera stays at the last point until another event moves it.
class Event_FreehandCam : public LevelEventOf<EventData_FreehandCam> {
protected:
    void Begin() override;
    void GiveBack() override;

private:
    Routine Travel();

    bool isTravelling = false;
};

} // namespace Vask
