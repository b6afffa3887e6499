#pragma once

#include "database/events/EventData_Units.h"
#include "level/timeline/LevelEvent.h"

namespace Vask {

enum class SkillLabel : std::int32_t;

// What these events set lasts until another event sets it back. If two events block the same thing, it takes two events to
// release it.

/// Blocks or releases the squad's steering, shooting, dodging and skills. Always acts on all four: the event releases what the
/// record does not block.
class Event_BlockAction : public LevelEventOf<EventData_BlockAction> {
protected:
    void Begin() override;
};

/// Blocks or releases the players' steering.
class Event_BlockPlayer : public LevelEventOf<EventData_BlockPlayer> {
protected:
    void Begin() override;
};

/// Blocks or releases the guns of everybody but the squad.
class Event_BlockShooting : public LevelEventOf<EventData_BlockShooting> {
protected:
    void Begin() override;
};

class Event_GodMode : public LevelEventOf<EventData_GodMode> {
protected:
    void Begin() override;
};

class Event_SkillToggle : public LevelEventOf<EventData_SkillToggle> {
protected:
    void Begin() override;
};

/// A pilot learns a skill in mid-flight.
class Event_SkillUnlock : public LevelEventOf<EventData_SkillUnlock> {
public:
    /// Unlocks a rank of a skill and all lower ones in the profile, or locks it and all higher ones. `manipulateSaveGame` saves
    /// the profile at once. Does nothing if the pilot is not in the level or already flies with any rank of this skill.
    static void UnlockSkill(WINGMAN_NAME wingmanName, SkillLabel skillLabel, int skillRank, bool unlock, bool manipulateSaveGame);

protected:
    void Begin() override;
};

/// Sets a flag that the conditions of later timeline blocks can check.
class Event_ConditionFlag : public LevelEventOf<EventData_ConditionFlag> {
protected:
    void Begin() override;
};

} // namespace Vask
