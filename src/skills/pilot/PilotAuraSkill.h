#pragma once

#include "core/types/SkillTypes.h"
#include "skills/pilot/PilotSkill.h"

namespace Vask {

/// A skill of one pilot that works on all friendly aircraft, those who join later included.
class PilotAuraSkill : public PilotSkill {
public:
    PilotAuraSkill() { buffBarSorting = BuffBarSorting::AURA; }

    void Disable() override;

protected:
    /// What it does to each one: at a trigger, or when one joins while it runs.
    virtual void Affect(Wingman& /*wingman*/) {}
    /// Whether this pilot's aircraft is new among the affected.
    virtual bool PilotsChanged(Pilot* newPilot);

    void Setup() override;
    Wingmen GetTargetForSkill() override { return AllFriends(); }
    void ApplyEffect(const Wingmen& targets) override;

private:
    void OnPilotComes(Pilot* pilot) { PilotsChanged(pilot); }
};

/// One that is never triggered: it is in force from a frame after it was enabled until it is disabled. Its duration is 0.
/// With an effect template, each aircraft has that below it when the aura reaches it, and whenever it comes back.
class PilotPermanentAuraSkill : public PilotAuraSkill {
protected:
    bool waitsForGameplay = false;      // else it also begins in a scene of the story

    bool PilotsChanged(Pilot* newPilot) override;
    /// It has come into force for this one, who was there from the beginning.
    virtual void Announce(Wingman& /*wingman*/) {}

    void Setup() override;
    void ApplyEffect(const Wingmen&) override {}
    void CleanUp() override;
    void OnWingmanRespawning(Wingman* wingman) override;

private:
    Routine DelayedSetup();
    void ShowOn(Wingman& wingman);

    bool isModifyingValues = false;
};

} // namespace Vask
