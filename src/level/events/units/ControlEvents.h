#pragma once

#include "database/events/EventData_Units.h"
#include "level/timeline/LevelEvent.h"

namespace Vask {

enum class SkillLabel : std::int32_t;

// Switches of the level's script. What they set lasts until another event sets it back. Blocks are counted: each one needs
// an event that releases it.

/// Steering, shooting, dodging and skills of the squad; each of the four is blocked or released.
class Event_BlockAction : public LevelEventOf<EventData_BlockAction> {
protected:
    void Begin() override;
};

/// The players' steering.
class Event_BlockPlayer : public LevelEventOf<EventData_BlockPlayer> {
protected:
    void Begin() override;
};

/// The guns of all but the squad.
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
    /// Unlocking brings the lower ranks along, locking takes the higher ones. Nothing happens to a pilot who is not in the
    /// level, or who flies with any rank of this skill.
    static void UnlockSkill(WINGMAN_NAME wingmanName, SkillLabel skillLabel, int skillRank, bool unlock, bool manipulateSaveGame);

protected:
    void Begin() override;
};

/// For the conditions of later blocks.
class Event_ConditionFlag : public LevelEventOf<EventData_ConditionFlag> {
protected:
    void Begin() override;
};

} // namespace Vask
