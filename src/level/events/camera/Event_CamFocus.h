#pragma once

#include "database/events/EventData_Camera.h"
#include "level/timeline/LevelEvent.h"

namespace Vask {

/// The camera goes to somebody or something, follows it, and comes back or not. Without such a thing it stays.
class Event_CamFocus : public LevelEventOf<EventData_CamFocus> {
public:
    /// Where in the battle it would look now; none without such a thing. Nothing is woken for it.
    static std::optional<Vec3> PlaceOf(const EventData_CamFocus& focus);

protected:
    void Begin() override;
};

} // namespace Vask
