#pragma once

#include "database/events/EventData_Missions.h"
#include "level/timeline/LevelEvent.h"

namespace Vask {

/// Brings in the aircraft that the players defend, and says where it flies, how long it pauses and whether it shoots.
class Event_DefenseMissionChange : public LevelEventOf<EventData_DefenseMissionChange> {
protected:
    void Begin() override;
};

} // namespace Vask
