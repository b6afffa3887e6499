#pragma once

#include "database/events/EventData_Camera.h"
#include "level/timeline/LevelEvent.h"

namespace Vask {

/// Moves the camera to a unit or an object. There the camera follows it or, with `focusWithAnchor`, stands still, for a while or
/// until another event moves the camera. Does nothing if there is no such target.
class Event_CamFocus : public LevelEventOf<EventData_CamFocus> {
public:
    /// Returns where in the battle the target is now, without `focusOffset`, or nothing if there is no target. Unlike the event,
    /// it activates no ground unit.
    static std::optional<Vec3> PlaceOf(const EventData_CamFocus& focus);

protected:
    void Begin() override;
};

} // namespace Vask
