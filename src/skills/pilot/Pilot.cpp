/*
 * Runs a pilot's skills: takes over the learned list, updates the skills frame by frame, and gives
 * the active ones one selection, one cooldown and one block counter. Initialize must come first,
 * since Tick does nothing until an aircraft is set. Tick updates the skills, blocks them if the
 * game is paused, then reads the player's input and counts the cooldown down. A pilot without a
 * player has no button and skips the input steps.
 */
#include "skills/pilot/Pilot.h"

#include "core/time/VaskTime.h"
#include "core/types/SkillLabel.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "hud/buttons/SpecialAbilityButton.h"
#include "hud/player/HUD_PlayerUI_Element.h"
#include "input/Player.h"
#include "input/PlayerInput.h"
#include "motion/MotionHandler.h"
#include "skills/pilot/PilotActiveSkill.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/health/HealthHandler.h"

namespace Vask {

FIELDS(Pilot, Component)

void Pilot::Initialize(Wingman& aircraft, Skills newSkills, bool registerAtHealthHandler) {
    // A skill's own Update may lead here. Tick holds a copy of that skill's pointer, so the skill
    // lives until its Update returns, even if the old list is dropped.
    skills = std::move(newSkills);
    wingman = &aircraft;
    const auto* playerAircraft = dynamic_cast<PlayerAircraft*>(&aircraft);
    playerReference = playerAircraft ? playerAircraft->player : nullptr;
    skillButton = playerReference && playerReference->playerUi ? playerReference->playerUi->skillButton : nullptr;
    // On a rebuild the handler from the first call is still registered.
    if (registerAtHealthHandler) aircraft.healthHandler->OnDeath.Add(this, &Pilot::DisableSkills);

    availableActiveSkills = GetActiveSkills();
    ShowSkills();
    selectedActiveSkill = nullptr;
    if (!availableActiveSkills.empty()) {
        // Brings the last active skill to the front, where it gets selected: A, B, C becomes C, A,
        // B. An empty list has no last element, hence the test.
        std::ranges::rotate(availableActiveSkills, availableActiveSkills.end() - 1);
        SetActiveSkill(availableActiveSkills.front().Get(), nullptr);
    }
    // Drops all changes made by ModifyCooldown. ActiveCooldownSkill therefore applies its own
    // again in OnSkillsRebuilt.
    activeSkillCooldown = defaultCooldown;
    SetCooldownTimer(0);
}

void Pilot::ShowSkills() const {
    // The button was taken from the player's UI, so this test also covers the uses of
    // playerReference and playerUi below.
    if (!skillButton) return;
    skillButton->EnsureRepaint(!availableActiveSkills.empty());
    playerReference->playerUi->ToggleActiveSkillSwitchButtons(ActiveSkillCount());
    playerReference->playerUi->SetupUnusedSkillImages(availableActiveSkills);
}

// ---- the skills

Pilot::ActiveSkills Pilot::GetActiveSkills() const {
    ActiveSkills active;
    for (const auto& skill : skills)
        if (auto* one = dynamic_cast<PilotActiveSkill*>(skill.get())) active.push_back(one);
    return active;
}

PilotSkill* Pilot::GetSpecificSkill(SkillLabel skillLabel) const {
    const auto found = std::ranges::find(skills, skillLabel, &PilotSkill::skillLabel);
    return found == skills.end() ? nullptr : found->get();
}

PilotActiveSkill* Pilot::GetSpecificActiveSkill(SkillLabel skillLabel) const {
    // The cast also gives null for a learned skill that is not active.
    return dynamic_cast<PilotActiveSkill*>(GetSpecificSkill(skillLabel));
}

void Pilot::EnableSkills() {
    for (const auto& skill : skills) skill->Enable();
}

void Pilot::DisableSkills(int) {
    for (const auto& skill : skills) skill->Disable();
}

void Pilot::UnregisterActiveSkills() {
    for (const Ref<PilotActiveSkill>& skill : availableActiveSkills) skill->RemoveAutoTrigger();
}

void Pilot::SetSkillsBlocked(bool blocked) {
    if (blocked) skillsBlockCounter.Add();
    else skillsBlockCounter.Release();
}

// ---- in every frame

void Pilot::Tick() {
    Ref game = GameController::Instance();
    if (!game || !wingman) return;
    // By index, because a skill's update may rebuild the list.
    for (std::size_t i = 0; i < skills.size(); ++i) std::shared_ptr(skills[i])->Update();
    BlockDuringPause();

    const bool mayUse = MayUseSkills();
    if (mayUse && playerReference) {
        ExternalSkillTrigger();
        ReadShoulderButtons();
    }
    // A computer pilot's cooldown runs in any state but PAUSED, a player's only in GAMEPLAY.
    const bool isCounting = mayUse && (!playerReference || game->currentGameState() == GameState::GAMEPLAY);
    if (skillButton) skillButton->UpdateFillingOfBar(isCounting);
    if (isCounting) CountCooldown();
}

bool Pilot::MayUseSkills() const {
    return !skillsBlocked() && !availableActiveSkills.empty() && GameController::Instance()->currentGameState() != GameState::PAUSED;
}

// Blocks the skills until a frame after the pause, so that the press which ends the pause fires nothing.
void Pilot::BlockDuringPause() {
    Ref game = GameController::Instance();
    // The flag keeps later frames of the same pause from adding the handler again.
    if (registeredForUnblock || game->currentGameState() != GameState::PAUSED) return;
    registeredForUnblock = true;
    pause = engine::Block(skillsBlockCounter);
    game->onGameplay.Add(this, &Pilot::OnGameplay);
}

void Pilot::OnGameplay() {
    GameController::Instance()->onGameplay.Remove(this, &Pilot::OnGameplay);
    registeredForUnblock = false;
    Start(Unblock());
}

Routine Pilot::Unblock() {
    co_await NextFrame();
    // If the game was paused again during the wait, BlockDuringPause has set the flag once more.
    // The block then stays, and the next OnGameplay starts another Unblock.
    if (!registeredForUnblock) pause.Release();
}

// ---- the skill on the player's button

PilotActiveSkill* Pilot::SelectedActiveSkill() const { return selectedActiveSkill.Get(); }

void Pilot::SetActiveSkill(PilotActiveSkill* newSkill, const PilotActiveSkill* formerSkill) {
    selectedActiveSkill = newSkill;
    if (newSkill) newSkill->TransferButtonState(formerSkill);
}

void Pilot::ExternalSkillTrigger() {
    if (playerReference && MayUseSkills() && playerReference->input->GetSpecial(false) && selectedActiveSkill)
        selectedActiveSkill->Trigger(false);
}

void Pilot::ReadShoulderButtons() {
    const bool isFlying = wingman->motionHandler->useBaseMotion() && GameController::Instance()->currentGameState() == GameState::GAMEPLAY;
    if (ActiveSkillCount() < 2 || !isFlying) return;
    if (playerReference->input->GetLeftBumperPressed()) RotateSkills(false);
    if (playerReference->input->GetRightBumperPressed()) RotateSkills(true);
}

// Changes the order of the active skills. Players see no effect: they choose a skill by holding the skill button down.
void Pilot::RotateSkills(bool clockwise) {
    // Clockwise turns A, B, C into C, A, B, the other way into B, C, A. The selected skill stays
    // the same. Needs a list that isn't empty, which ReadShoulderButtons ensures.
    std::ranges::rotate(availableActiveSkills, clockwise ? availableActiveSkills.end() - 1 : availableActiveSkills.begin() + 1);
    if (playerReference->playerUi) playerReference->playerUi->MoveSkills(availableActiveSkills, clockwise);
}

// ---- the cooldown

void Pilot::SetCooldownTimer(float value) {
    // ResetActiveSkillCooldown sets only the field; the button gets the new time from
    // CountCooldown in the next counted frame.
    activeSkillCooldownTimer = value;
    if (skillButton) skillButton->ChangeCooldownTimer(value);
}

void Pilot::ModifyCooldown(float seconds) {
    activeSkillCooldown += seconds;
    if (skillButton) skillButton->ChangeCooldown(activeSkillCooldown);
}

void Pilot::CountCooldown() {
    if (skillButton) skillButton->ChangeCooldown(activeSkillCooldown);
    const float step = playerReference ? VaskTime::player.deltaTime : VaskTime::gameplayAndFX.deltaTime;
    // The last step may end below zero: 0.01 left and a step of 0.016 give -0.006, and counting
    // stops there. So test for "not above 0", not for exactly 0.
    if (activeSkillCooldownTimer > 0) SetCooldownTimer(activeSkillCooldownTimer - step);
}

} // namespace Vask
