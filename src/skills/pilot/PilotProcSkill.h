#pragma once

#include "skills/pilot/PilotSkill.h"

namespace Vask {

/// A skill that goes off by chance when something happens in the fight, such as a hit. Each derived class subscribes to that
/// event itself.
class PilotProcSkill : public PilotSkill {
public:
    PilotProcSkill() { autoDisplayBuff = true; }

    /// The skill begins with half of its cooldown still to run.
    void Initialize(const PilotSkillData::Skill& skillData, int currentRank, Wingman& owner, Pilot& ownPilot) override;

protected:
    bool PassedTriggerCheck() override { return !isActive && !IsOwnerHindered(); }
    /// The owner alone.
    Wingmen GetTargetForSkill() override { return {skilledWingman}; }
    bool TriggerByChance() { return RollChance() && Trigger(false); }
};

} // namespace Vask
