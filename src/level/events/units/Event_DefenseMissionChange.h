#pragma once

#include "database/events/EventData_Missions.h"
#include "level/timeline/LevelEvent.h"

namespace Vask {

/// Gives orders to the aircraft that the players have to defend: where to fly, how long to rest on the way, and whether to shoot.
/// The first order to fly somewhere brings the aircraft in.
class Event_DefenseMissionChange : public LevelEventOf<EventData_DefenseMissionChange> {
protected:
    void Begin() override;
};

} // namespace Vask
