#include "core/types/SkillTypes.h"
#include "flow/game/GameController.h"
#include "skills/pilot/Pilot.h"
#include "skills/pilot/PilotAuraSkill.h"
#include "skills/pilot/PilotBuffSkill.h"
#include "skills/pilot/PilotProcSkill.h"
#include "skills/pilot/PilotSystem.h"
#include "wingmen/Wingman.h"

namespace Vask {

// ---- buffs, which work for as long as they are enabled

void PilotBuffSkill::Initialize(const PilotSkillData::Skill& skillData, int currentRank, Wingman& owner, Pilot& ownPilot) {
    PilotSkill::Initialize(skillData, currentRank, owner, ownPilot);
    buffBarSorting = BuffBarSorting::PASSIVE;
    isActive = true;
    duration = -1;
}

void PilotBuffSkill::Setup() {
    PilotSkill::Setup();
    isActive = true;
    affectedAircrafts = {skilledWingman};
    DisplayBuff(affectedAircrafts);
    if (!std::exchange(wasApplied, true)) ApplyForGood();
    if (!std::exchange(isModifyingValues, true)) Apply();
}

void PilotBuffSkill::CleanUp() {
    PilotSkill::CleanUp();
    isModifyingValues = false;
}

// ---- procs, which go off by themselves, for example at a hit

void PilotProcSkill::Initialize(const PilotSkillData::Skill& skillData, int currentRank, Wingman& owner, Pilot& ownPilot) {
    PilotSkill::Initialize(skillData, currentRank, owner, ownPilot);
    SetCooldownTimer(cooldown / 2);
}

// ---- auras, which work on all friendly aircraft

void PilotAuraSkill::Setup() {
    PilotSystem& pilots = *PilotSystem::Instance();
    pilots.onNewPilotRegistered.AddUnique(this, &PilotAuraSkill::OnPilotComes);
    pilots.onPilotTookOff.AddUnique(this, &PilotAuraSkill::OnPilotComes);
    affectedAircrafts = LivingFriends();
    if (!autoDisplayBuff) DisplayBuff(affectedAircrafts);
    PilotSkill::Setup();
}

void PilotAuraSkill::Disable() {
    if (Ref pilots = PilotSystem::Instance()) {
        pilots->onNewPilotRegistered.Remove(this, &PilotAuraSkill::OnPilotComes);
        pilots->onPilotTookOff.Remove(this, &PilotAuraSkill::OnPilotComes);
    }
    // Hides the buff on all friends, because Setup has shown it on all, even if the aura then affects only some of them.
    if (!disabled) affectedAircrafts = AllFriends();
    EndBuffDisplay();
    PilotSkill::Disable();
}

void PilotAuraSkill::ApplyEffect(const Wingmen& targets) {
    for (const Ref<Wingman>& target : targets)
        if (target) Affect(*target);
}

bool PilotAuraSkill::PilotsChanged(Pilot* newPilot) {
    if (disabled || !isActive || !newPilot || std::ranges::count(affectedAircrafts, newPilot->wingman)) return false;
    DisplayBuff({newPilot->wingman});
    affectedAircrafts.push_back(newPilot->wingman);
    Affect(*newPilot->wingman);
    return true;
}

// ---- permanent auras

void PilotPermanentAuraSkill::Setup() {
    PilotAuraSkill::Setup();
    Start(DelayedSetup());
}

// Waits a frame, because the rest of the squad arrives in the same frame as the owner, but later.
Routine PilotPermanentAuraSkill::DelayedSetup() {
    do co_await NextFrame();
    while (!disabled && waitsForGameplay && GameController::Instance()->currentGameState() != GameState::GAMEPLAY);
    if (disabled) co_return;
    affectedAircrafts = AllFriends();
    isActive = true;
    if (std::exchange(isModifyingValues, true)) co_return;
    for (const Ref<Wingman>& wingman : affectedAircrafts) {
        Affect(*wingman);
        ShowOn(*wingman);
        Announce(*wingman);
    }
}

bool PilotPermanentAuraSkill::PilotsChanged(Pilot* newPilot) {
    if (!PilotAuraSkill::PilotsChanged(newPilot)) return false;
    ShowOn(*newPilot->wingman);
    return true;
}

void PilotPermanentAuraSkill::OnWingmanRespawning(Wingman* wingman) {
    if (isActive) ShowOn(*wingman);
}

void PilotPermanentAuraSkill::ShowOn(Wingman& wingman) { effectAtPilot.Flash(wingman.wingmanIndex, wingman, RelativeHeight::UNDER); }

void PilotPermanentAuraSkill::CleanUp() {
    PilotAuraSkill::CleanUp();
    isModifyingValues = false;
    affectedAircrafts.clear();
}

} // namespace Vask
