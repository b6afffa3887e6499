#pragma once

#include "database/events/EventData_Units.h"
#include "level/timeline/LevelEvent.h"

namespace Vask {

class Hindrance;
class Wingman;

/// A pilot joins the squad, or a dead player comes back. For the first player's pilot, the timeline stops for a second.
class Event_WingmanSpawn : public LevelEventOf<EventData_WingmanSpawn> {
protected:
    void Begin() override;
    void FinishEvent() override;
    void GiveBack() override;

private:
    bool startBlocking = false;
};

/// Stops a pilot for a cutscene or lets the pilot fly on, puts the pilot at another place, blocks or releases the pilot's
/// skills, and decides whether the pilot returns after death.
class Event_WingmanActivityToggle : public LevelEventOf<EventData_WingmanActivityToggle> {
protected:
    void Begin() override;

private:
    void Toggle(Wingman& wingman) const;
    void ChangeLives(Wingman& wingman) const;
};

/// Hurts or heals one pilot or all, but never takes the last health point. Can also give them a debuff.
class Event_WingmanHealthChange : public LevelEventOf<EventData_WingmanHealthChange> {
protected:
    void Begin() override;

private:
    void ChangeWingmanHealth(Wingman& wingman) const;
};

/// The first event for a hindrance switches it on, all later ones in the level switch it off. Events with `onlyVisual` do not
/// count: the pilot only shows the hindrance's effect or, with `forcedEnd` as well, the hindrance ends.
class Event_WingmanHindrance : public LevelEventOf<EventData_WingmanHindrance> {
protected:
    void Begin() override;
    void GiveBack() override;

private:
    void EndHindrance();

    Ref<Hindrance> awaited;    // the hindrance for whose end the event waits, or null
};

/// Changes the area in which sleepwalking pilots fly.
class Event_NarcolepsyChangeArea : public LevelEventOf<EventData_NarcolepsyChangeArea> {
protected:
    void Begin() override;
};

/// A pilot uses a skill: the first one on the record's list that the pilot has.
class Event_WingmanSkillTrigger : public LevelEventOf<EventData_WingmanSkillTrigger> {
protected:
    void Begin() override;
};

/// A pilot fires all weapons once.
class Event_Shoot : public LevelEventOf<EventData_Shoot> {
protected:
    void Begin() override;
};

/// Does nothing but log an error. Levels do not need it, because the game chooses a new leader when the leader dies.
class Event_ExchangeLeader : public LevelEventOf<EventData_ExchangeLeader> {
protected:
    void Begin() override;
};

} // namespace Vask
