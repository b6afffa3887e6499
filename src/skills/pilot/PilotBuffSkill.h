#pragma once

#include "skills/pilot/PilotSkill.h"

namespace Vask {

/// A skill that works for as long as it is enabled, and is never triggered.
class PilotBuffSkill : public PilotSkill {
public:
    void Initialize(const PilotSkillData::Skill& skillData, int currentRank, Wingman& owner, Pilot& ownPilot) override;

protected:
    /// When it comes into force. What it notes in `changes` is undone when it is disabled.
    virtual void Apply() {}
    /// Only the first time, for what is never taken back.
    virtual void ApplyForGood() {}

    void Setup() override;
    void CleanUp() override;

private:
    bool isModifyingValues = false;
    bool wasApplied = false;
};

} // namespace Vask
