#pragma once

#include "database/events/EventData_Missions.h"
#include "level/timeline/LevelEvent.h"

#include <vector>

namespace Vask {

class Aircraft;
class Drone;
class Drop;
class Wingman;

/// A friend crosses the battle area, and opens fire when it has passed the middle.
class Event_CallForSupport : public LevelEventOf<EventData_CallForSupport> {
protected:
    void Begin() override;
    void GiveBack() override;

private:
    Routine FlyOver();

    Ref<Aircraft> supporterAircraft;        // while it flies
};

/// An aircraft joins a pilot, and stays until the squad flies out.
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

/// Scatters what the boss has left. With a duration nobody can take it meanwhile, and then the leader gets all.
class Event_MedalSpawn : public LevelEventOf<EventData_MedalSpawn> {
public:
    /// As if they had touched. Nothing happens with a drop that is gone.
    static void HandOver(Drop* drop, Wingman& collector);

protected:
    void Begin() override;
    /// What waits for the leader is not lost.
    void GiveBack() override;

private:
    Vec3 SpawnPoint() const;
    void Emit();
    Routine CollectLater();
    void NoteCollected() const;

    std::vector<Ref<Drop>> drops;           // that wait
};

} // namespace Vask
