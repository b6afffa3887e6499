#pragma once

#include "database/events/EventData_Missions.h"
#include "level/timeline/LevelEvent.h"

namespace Vask {

// What steers the missions in the air. In a level with another mission they do nothing.

/// Brings the rival of a race in as soon as the picture is free, or gives it orders.
class Event_SpawnAirRaceEnemy : public LevelEventOf<EventData_SpawnAirRaceEnemy> {
protected:
    void Begin() override;

private:
    Routine SpawnInSight();
};

/// Who chases whom, and whether it counts.
class Event_ChangeRaceType : public LevelEventOf<EventData_ChangeRaceType> {
protected:
    void Begin() override;
};

/// A friend who needs fuel.
class Event_SpawnRefuelTarget : public LevelEventOf<EventData_SpawnRefuelTarget> {
protected:
    void Begin() override;
};

/// Enemies who can be won over; and, in any level, members of the army who come, die or turn into ghosts.
class Event_SpawnTakeOverEnemy : public LevelEventOf<EventData_SpawnTakeOverEnemy> {
protected:
    void Begin() override;

private:
    void SpawnRecruits() const;
    static void SpawnArmyMember(std::string_view id);
};

} // namespace Vask
