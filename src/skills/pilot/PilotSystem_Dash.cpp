/*
 * Lets players dash while the wingman with the skill, the enabler, is flying. DashSkill passes its
 * values to DashSkillSetup, and DashAttempt then checks each request before BeginDash starts the
 * motion and its temporary effects. ResetDashSignal or the enabler's death leads to CoolDown,
 * which ends the effects of the dash itself, and UpdateDash counts down until the player is ready
 * again. A player's index in the global list also selects the entry in dashes.
 */
#include "skills/pilot/PilotSystem.h"

#include "audio/Sounds.h"
#include "core/time/VaskTime.h"
#include "core/types/SkillLabel.h"
#include "core/types/SoundFxLabel.h"
#include "engine/base/Log.h"
#include "flow/game/GlobalController.h"
#include "hud/buttons/DashButton.h"
#include "input/Player.h"
#include "motion/motions/PlayerMotion.h"
#include "skills/pilot/PilotAuraSkill.h"
#include "units/aircraft/PlayerAircraft.h"
#include "weapons/guns/ShootingHandler.h"
#include "wingmen/WingmanManager.h"

namespace Vask {

/// Lets players dash. This class only hands the skill's values to PilotSystem, which makes the dashes.
class DashSkill final : public PilotAuraSkill {
    void SetupModifiers(const std::vector<float>&) override {
        PilotSystem::Instance()->DashSkillSetup(skilledWingman.Get(), duration, cooldown, abilityValue);
    }
};
SKILL(DASH, DashSkill)

static PlayerAircraft* AircraftInSlot(int playerIndex) {
    const auto& player = GlobalController::Instance()->players[std::size_t(playerIndex)];
    return player ? player->aircraft.Get() : nullptr;
}

static DashButton* DashButtonInSlot(int playerIndex) {
    const PlayerAircraft* aircraft = AircraftInSlot(playerIndex);
    return aircraft ? aircraft->dashButton.Get() : nullptr;
}

int PilotSystem::PlayerIndexOf(const PlayerInput* input) {
    const auto& players = GlobalController::Instance()->players;
    const auto found = std::ranges::find_if(players, [=](const auto& player) { return player && player->input.get() == input; });
    if (found != players.end()) return int(found - players.begin());
    engine::LogInfo("Invalid Dash Attempt! PlayerIndex is wrong");
    return -1;
}

// ---- the pilot with the skill, called the enabler

void PilotSystem::DashSkillSetup(Wingman* enabler, float duration, float cooldown, float dodgeIncrease) {
    // A later call replaces the enabler and the values, but leaves cooldowns that are already
    // running as they are.
    dashEnabler = enabler;
    dashEnabled = true;
    dashDuration = duration;
    dashCooldown = cooldown;
    dashDodgeIncrease = dodgeIncrease;
    for (int i = 0; i < int(dashes.size()); ++i)
        if (DashButton* button = DashButtonInSlot(i)) button->ActivateDashButton();
}

// The null check matters because without it a null wingman would match while there is no enabler.
bool PilotSystem::IsDashEnabler(const Wingman* wingman) const { return wingman && dashEnabler.Get() == wingman; }

bool PilotSystem::DashEnablerFlies() const { return dashEnabler && !dashEnabler->alreadyDeadOrGone; }

// Starts every player's cooldown, which stands still until the enabler is back.
void PilotSystem::SignalDashEnablerDeath() {
    for (int i = 0; i < int(dashes.size()); ++i) {
        // Also ends the effects of a dash in progress, and sets the full cooldown even for players
        // who were ready.
        CoolDown(i);
        if (DashButton* button = DashButtonInSlot(i)) button->ToggleDashButtonImmage(false);
    }
}

// ---- a dash

void PilotSystem::DashAttempt(PlayerInput* input, Vec2 currentInput) {
    constexpr float sensitivitySquared = 0.01f;
    if (!PilotSkill::globalSkillsToggle() || !dashEnabled || !DashEnablerFlies()) return;
    // The input is compared as a squared length, so 0.01 stands for a deflection of 0.1. Steering
    // no further than that gives no clear direction and starts no dash.
    if (glm::dot(currentInput, currentInput) <= sensitivitySquared) return;
    const int index = PlayerIndexOf(input);
    const PlayerAircraft* aircraft = index >= 0 ? AircraftInSlot(index) : nullptr;
    // A valid aircraft implies a valid index here, so the readiness check may use it for the
    // array.
    if (aircraft && !aircraft->alreadyDeadOrGone && aircraft->IsFreeTo(Freedom::STEER) && IsDashReady(index)) BeginDash(index);
}

void PilotSystem::BeginDash(int playerIndex) {
    constexpr float wingmanSpeedUp = 2;
    Dash& dash = dashes[std::size_t(playerIndex)];
    // Dereferenced without a check, because DashAttempt has just found an aircraft in this slot.
    // Other callers would have to make sure of that too.
    PlayerAircraft& aircraft = *AircraftInSlot(playerIndex);
    // Blocks a second dash at once. The cooldown timer stays at 0 or less until the dash ends,
    // which is how ResetDashSignal recognizes a dash whose cooldown has not begun.
    dash.isAllowed = false;
    aircraft.player->playerMotion->MakeDash(dashDuration);
    Sounds::Play(SoundFxLabel::Dash, {.source = aircraft.object});
    if (aircraft.dashButton) aircraft.dashButton->ToggleDashButtonImmage(false);

    aircraft.ToggleOutlineEffect(true);
    // The effects have two lifetimes. What is in whileDashing ends when the cooldown starts, but
    // the outline belongs to untilReady and stays until the cooldown is over.
    dash.untilReady.OnUndo(Ref(&aircraft), [](PlayerAircraft& ready) { ready.ToggleOutlineEffect(false); });
    dash.whileDashing.OnUndo(aircraft.shootingHandler, [](ShootingHandler& guns) { guns.fireState = true; });
    dash.whileDashing.Hold(aircraft, Freedom::FIRE);
    dash.whileDashing.DodgeChance(aircraft, dashDodgeIncrease);

    Ref wingmen = WingmanManager::Instance();
    // Only the leader's dash carries the squad along; when another player dashes, the wingmen keep
    // their speed and dodge chance.
    if (wingmen->leader.Get() != &aircraft) return;
    for (Wingman* wingman : wingmen->GetAllActiveWingmen(false)) {
        dash.whileDashing.DodgeChance(*wingman, dashDodgeIncrease);
        dash.whileDashing.Speed(*wingman, wingmanSpeedUp);
    }
}

void PilotSystem::ResetDashSignal(PlayerInput* input) {
    const int index = PlayerIndexOf(input);
    // If the enabler died during the dash, the cooldown has been set already, and the end of the
    // motion must not set it again.
    if (index >= 0 && dashes[std::size_t(index)].cooldownTimer <= 0) CoolDown(index);
}

void PilotSystem::CoolDown(int playerIndex) {
    Dash& dash = dashes[std::size_t(playerIndex)];
    dash.whileDashing.Undo();
    dash.isAllowed = false;
    dash.cooldownTimer = dashCooldown;
}

void PilotSystem::UpdateDash() {
    if (!DashEnablerFlies()) {
        // A dead player may never return if no extra life is left. If that player is the enabler, ends the glow of aircraft
        // whose dash is cooling down, because the cooldown stands still.
        if (dashEnabler && std::ranges::count(WingmanManager::Instance()->GetDeadPlayers(), dashEnabler.Get()))
            for (Dash& dash : dashes) dash.untilReady.Undo();
        // Leaves before the countdown, so cooldowns stand still while the enabler is away and
        // continue from the same value afterwards.
        return;
    }
    for (int i = 0; i < int(dashes.size()); ++i) {
        Dash& dash = dashes[std::size_t(i)];
        // Players who are ready or in the middle of a dash have no cooldown running and are
        // skipped.
        if (dash.cooldownTimer <= 0) continue;
        dash.cooldownTimer -= VaskTime::player.deltaTime;
        dash.isAllowed = dash.cooldownTimer <= 0;
        if (dash.isAllowed) dash.untilReady.Undo();
        // The button may be missing, for example when the slot has no aircraft; the cooldown runs
        // down regardless. With 2 of 5 seconds left the bar shows 1 - 2 / 5 = 0.6, and at the end
        // the button is switched on instead.
        DashButton* button = DashButtonInSlot(i);
        if (button && dash.isAllowed) button->ToggleDashButtonImmage(true);
        else if (button) button->SetDashProgressFillBar(engine::Clamp01(1 - dash.cooldownTimer / dashCooldown));
    }
}

} // namespace Vask
