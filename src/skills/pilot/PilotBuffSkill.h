#pragma once

#include "skills/pilot/PilotSkill.h"

namespace Vask {

/// A skill that works for as long as it is enabled, and is never triggered.
class PilotBuffSkill : public PilotSkill {
public:
    void Initialize(const PilotSkillData::Skill& skillData, int currentRank, Wingman& owner, Pilot& ownPilot) override;

protected:
    /// Called when the skill is enabled. What it does through `changes` is undone when the skill is disabled.
    virtual void Apply() {}
    /// Called only the first time, before Apply, for what is never undone.
    virtual void ApplyForGood() {}

    void Setup() override;
    void CleanUp() override;

private:
    bool isModifyingValues = false;
    bool wasApplied = false;
};

} // namespace Vask
