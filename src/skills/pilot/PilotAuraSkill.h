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
    /// Applies the effect to one aircraft: when the skill is triggered, or when the aircraft joins while the skill runs.
    virtual void Affect(Wingman& /*wingman*/) {}
    /// Applies the running effect to the aircraft of a pilot who joins. Returns false if no effect runs, or if the aircraft has
    /// it already.
    virtual bool PilotsChanged(Pilot* newPilot);

    void Setup() override;
    Wingmen GetTargetForSkill() override { return AllFriends(); }
    void ApplyEffect(const Wingmen& targets) override;

private:
    void OnPilotComes(Pilot* pilot) { PilotsChanged(pilot); }
};

/// An aura that is never triggered: it begins a frame after Enable or later, and lasts until Disable, because its record has a
/// duration of 0. The record's first effect template is drawn underneath each aircraft when the aura reaches the aircraft, and
/// whenever the aircraft respawns.
class PilotPermanentAuraSkill : public PilotAuraSkill {
protected:
    bool waitsForGameplay = false;      // true: the aura does not begin during a cutscene

    bool PilotsChanged(Pilot* newPilot) override;
    /// Announces the aura when it begins, for example by a sound. Called for each aircraft that is there then, not for those that
    /// join later.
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
