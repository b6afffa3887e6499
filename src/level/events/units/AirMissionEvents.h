#pragma once

#include "database/events/EventData_Missions.h"
#include "level/timeline/LevelEvent.h"

namespace Vask {

// Events for races, refuelling and take-over missions. In a level with another mission they do nothing, except that
// Event_SpawnTakeOverEnemy can still command the squad's army.

/// Brings in the rival of a race, once the cinematic bars neither move nor cover the screen, or gives the rival an order.
class Event_SpawnAirRaceEnemy : public LevelEventOf<EventData_SpawnAirRaceEnemy> {
protected:
    void Begin() override;

private:
    Routine SpawnInSight();
};

/// Changes who chases whom in a race, and whether the race counts for the mission from now on.
class Event_ChangeRaceType : public LevelEventOf<EventData_ChangeRaceType> {
protected:
    void Begin() override;
};

/// Brings in an aircraft that needs fuel.
class Event_SpawnRefuelTarget : public LevelEventOf<EventData_SpawnRefuelTarget> {
protected:
    void Begin() override;
};

/// Brings in enemies that can be won over. Or, in any level, adds members to the squad's army, kills them, or turns them into
/// ghosts, who fight the players.
class Event_SpawnTakeOverEnemy : public LevelEventOf<EventData_SpawnTakeOverEnemy> {
protected:
    void Begin() override;

private:
    void SpawnRecruits() const;
    static void SpawnArmyMember(std::string_view id);
};

} // namespace Vask
