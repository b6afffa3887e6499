#pragma once

#include "database/events/EventData_Missions.h"
#include "level/timeline/LevelEvent.h"

#include <vector>

namespace Vask {

class Aircraft;
class Drone;
class Drop;
class Wingman;

/// An aircraft crosses the battle area, and opens fire in the upper half. It supports the squad only if the record gives it the
/// faction PLAYER; otherwise it attacks the squad.
class Event_CallForSupport : public LevelEventOf<EventData_CallForSupport> {
protected:
    void Begin() override;
    void GiveBack() override;

private:
    Routine FlyOver();

    Ref<Aircraft> supporterAircraft;        // null while no aircraft is flying
};

/// A drone accompanies a pilot until the squad leaves the won level. The record says what becomes of the drone if the pilot dies.
class Event_DroneSpawn : public LevelEventOf<EventData_DroneSpawn> {
protected:
    void Begin() override;

private:
    Wingman* FindHost() const;

    std::shared_ptr<Drone> drone;
};

/// Crates come down from the upper edge: power-ups, or a skill.
class Event_DropSpawn : public LevelEventOf<EventData_DropSpawn> {
protected:
    void Begin() override;
};

/// Scatters what the boss has dropped. If the event has a duration, nobody can collect anything until it is over; then the
/// leader gets everything.
class Event_MedalSpawn : public LevelEventOf<EventData_MedalSpawn> {
public:
    /// Lets the collector have the drop, as if they had touched. Does nothing for null.
    static void HandOver(Drop* drop, Wingman& collector);

protected:
    void Begin() override;
    /// Gives the leader the drops that are still waiting.
    void GiveBack() override;

private:
    Vec3 SpawnPoint() const;
    void Emit();
    Routine CollectLater();
    void NoteCollected() const;

    std::vector<Ref<Drop>> drops;           // drops that the leader will get
};

} // namespace Vask
