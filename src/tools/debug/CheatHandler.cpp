/*
 * Applies cheats to the running level's squad and shows their state on the labels found below this
 * object. Weapon and turret cheats go through the leader's WeaponHandler, looked up afresh on each
 * call, so a change of leader needs no notice here. Each of these cheats, like god mode, ends in
 * UpdateLabels, which reads the state back from the game instead of keeping a copy.
 */
#include "tools/debug/CheatHandler.h"

#include "engine/object/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "flow/game/GameController.h"
#include "hud/labels/CombatInfoHandler.h"
#include "save/profile/UserProfile.h"
#include "units/health/HealthHandler.h"
#include "weapons/guns/WeaponHandler.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"

namespace Vask {

FIELDS(CheatLabelComponent, Component, cheatLabelType, cheatLabel, cheatButton)
FIELDS(CheatHandler, Component, DebugHud)
METHODS(CheatHandler, CheatUpgradeWeapon, CheatDegradeWeapon, CheatUpgradeTurret, CheatDegradeTurret, CheatImmortal, ToggleDebugHud, ToggleCombatLog)

static Wingman* CheatingLeader() {
    // Null without a manager as well as without a leader; the helpers below rely on this one
    // check.
    Ref wingmen = WingmanManager::Instance();
    return wingmen ? wingmen->leader.Get() : nullptr;
}

static WeaponHandler* CheatedGuns() { return CheatingLeader() ? CheatingLeader()->weaponHandler.Get() : nullptr; }

// Without guns the level reads as 0.
static int CheatedWeaponState() { return CheatedGuns() ? CheatedGuns()->GetCurrentWeaponLevel() : 0; }
static int CheatedTurretState() { return CheatedGuns() ? CheatedGuns()->GetCurrentTurretLevel() : 0; }

std::string CheatHandler::GetCurrentWeaponStateAsString() { return engine::ToText("Weaponstate: ", CheatedWeaponState()); }
std::string CheatHandler::GetCurrentTurretStateAsString() { return engine::ToText("TurretState: ", CheatedTurretState()); }
bool CheatHandler::IsLeaderImmortal() { return CheatingLeader() && CheatingLeader()->healthHandler->isImmortal(); }

void CheatHandler::OnFirstTick() {
    // Inactive children are included, so labels that are hidden now are still updated later.
    for (CheatLabelComponent* label : object->GetAllInChildren<CheatLabelComponent>(engine::WithInactive)) cheatComponents.push_back(label);
    UpdateLabels();
    ToggleDebugHud();
}

void CheatHandler::UpdateLabels() {
    // Without a leader the labels keep their last text and brightness.
    if (!CheatingLeader()) return;
    // Indexed by cheatLabelType, so the order must match CheatLabels.
    const std::string texts[] = {engine::ToText("Wpn Lvl: ", CheatedWeaponState()), engine::ToText("Tur Lvl: ", CheatedTurretState()), "Godmode"};
    for (const Ref<CheatLabelComponent>& label : cheatComponents) {
        if (label->cheatLabel) label->cheatLabel->text = texts[int(label->cheatLabelType)];
        if (label->cheatButton && label->cheatLabelType == CheatLabels::IMMORTAL) label->cheatButton->colors.multiplier = IsLeaderImmortal() ? 0.6f : 0.25f;
    }
}

void CheatHandler::CheatUpgradeWeapon() {
    if (WeaponHandler* guns = CheatedGuns()) guns->UpgradeWeapons();
    UpdateLabels();
}

void CheatHandler::CheatDegradeWeapon() {
    if (WeaponHandler* guns = CheatedGuns()) guns->DegradeWeapons();
    UpdateLabels();
}

void CheatHandler::CheatUpgradeTurret() {
    if (WeaponHandler* guns = CheatedGuns()) guns->UpgradeTurrets();
    UpdateLabels();
}

void CheatHandler::CheatDegradeTurret() {
    if (WeaponHandler* guns = CheatedGuns()) guns->DegradeTurrets();
    UpdateLabels();
}

void CheatHandler::CheatImmortal() {
    // Flips each pilot separately: if one has god mode and another does not, they swap. The label
    // follows the leader alone.
    if (Ref wingmen = WingmanManager::Instance())
        for (Wingman* aircraft : wingmen->GetGoodGuys(false, false)) aircraft->healthHandler->godMode = !aircraft->healthHandler->godMode;
    UpdateLabels();
}

void CheatHandler::ToggleDebugHud() {
    if (DebugHud) DebugHud->SetActive(false);
}

void CheatHandler::ToggleCombatLog() {
    Ref game = GameController::Instance();
    Ref<CombatInfoHandler> log = game ? game->combatInfo : nullptr;
    if (!log) return;
    // The object's own active flag is the only record of whether the log is on, so this stays
    // right if something else hides it.
    const bool begins = !log->object->IsActiveSelf();
    log->object->SetActive(begins);
    UserProfile::Instance()->showCombatInfoDamage = begins;     // without this the log ignores damage
    if (begins) log->InitializeCombatInfo(true, true, true);
    else log->EndCombatInfo();
}

} // namespace Vask
