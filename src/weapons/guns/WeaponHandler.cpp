/*
 * Builds a unit's weapon slots and keeps two separate upgrade levels for them, one for weapons and
 * one for turrets. Upgrade raises a level and restarts its timer; UpdateMe counts the timers down,
 * and Degrade takes a level away when its time is up. A changed level reaches the slots through
 * SetUpgradeState, which also restarts the timer. If the unit is a player's aircraft, the HUD
 * shows icons and remaining time, and the timers can stand still.
 */
#include "weapons/guns/WeaponHandler.h"

#include "core/time/VaskTime.h"
#include "core/types/SkillLabel.h"
#include "core/update/UpdateManager.h"
#include "database/Database.h"
#include "database/pilots/PilotData.h"
#include "database/units/UpgradeData.h"
#include "engine/draw/Sprite.h"
#include "engine/particles/ParticleSystem.h"
#include "flow/game/GameController.h"
#include "hud/player/HUD_BarHandler.h"
#include "hud/player/HUD_PlayerUI_Element.h"
#include "input/Player.h"
#include "input/PlayerInput.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/health/HealthHandler.h"
#include "weapons/guns/Weapon.h"
#include "weapons/guns/WeaponSlot.h"
#include "world/effects/EffectsPool.h"

#include <cfloat>

namespace Vask {

FIELDS(WeaponHandler, VaskModularUnitModule, w_UpgradeTimer, t_UpgradeTimer, w_Timer_Speed, t_Timer_Speed)

// ---- set-up

void WeaponHandler::Initialize(const std::vector<WeaponSlotData>& slots, IHasWeaponHandler* unitWithGuns, bool isBossWeapon,
                               const SpawnUnitData::TargetingInfo& targetInfo, bool startUpdate) {
    // A second call does nothing until ResetWeaponSlots has cleared the flag.
    if (std::exchange(m_IsInitializes, true)) return;
    m_weapon_unit = unitWithGuns;
    playerAircraft = dynamic_cast<PlayerAircraft*>(unitWithGuns);
    m_RandomPowerUp = HasPowerUpAbility();
    // The first slot sets the number of levels for both branches: with a path of 4 weapons, levels
    // run from 0 to 3. SetIcons reads this number, so it has to come later.
    maxUpgradeStateWeapon = slots.empty() ? 0 : slots.front().UpgradePathLength();
    for (const WeaponSlotData& data : slots) {
        SceneObject* place = SceneObject::Make("Slot_" + std::to_string(weaponSlots.size()), unitWithGuns->transform());
        WeaponSlot* slot = place->Add<WeaponSlot>();
        slot->Initialize(data, unitWithGuns, isBossWeapon, targetInfo, startUpdate);
        weaponSlots.push_back(slot);
    }
    SetIcons(slots);
}

// Returns whether the aircraft's skill makes a power-up bring weapons of a random upgrade level.
bool WeaponHandler::HasPowerUpAbility() const {
    const auto* wingman = dynamic_cast<Wingman*>(m_weapon_unit.Get());
    if (!wingman || wingman->aircraftAttributes.specialAbilityID != SkillLabel::AIRCRAFT_POWERUP) return false;
    // The ability alone is not enough: some skill record in the database must hold the skill, too.
    // A null record counts as one without skills.
    for (const AircraftSkillData* skills : Database::FindItems<AircraftSkillData>())
        for (const PilotSkillData::Skill& skill : skills ? skills->skills : std::vector<PilotSkillData::Skill>())
            if (skill.skillLabel == SkillLabel::AIRCRAFT_POWERUP) return true;
    return false;
}

// Levels beyond the first slot's path are left out. Where several slots have an icon for the same
// level, the last one wins; a weapon without an icon leaves the earlier one in place.
void WeaponHandler::SetIcons(const std::vector<WeaponSlotData>& slots) {
    for (Branch* branch : {&weapons, &turrets}) branch->icons.assign(std::size_t(maxUpgradeStateWeapon), {});
    for (const WeaponSlotData& slot : slots) {
        Branch& branch = slot.isSpecialWeaponSlot ? turrets : weapons;
        for (int level = 0; level < std::min(maxUpgradeStateWeapon, slot.UpgradePathLength()); ++level) {
            const WeaponData* weapon = slot.GetWeaponAtUpgradeLevel(level);
            if (!weapon) continue;
            Icons& icons = branch.icons[std::size_t(level)];
            if (weapon->weaponIcon) icons.large = weapon->weaponIcon;
            if (weapon->weaponIconAlternative) icons.small = weapon->weaponIconAlternative;
        }
    }
}

// Null clears the durations, and ResetTimer then falls back on the two default times. A timer that
// is already running keeps its time.
void WeaponHandler::SetUpgradePath(const Ref<UpgradeData>& upgradeData) {
    const auto read = [](Branch& branch, const std::vector<UpgradeData::UpgradePathItem>& path) {
        branch.durations.clear();
        for (const UpgradeData::UpgradePathItem& item : path) branch.durations.push_back(item.activeDuration);
    };
    read(weapons, upgradeData ? upgradeData->weaponUpgrades : std::vector<UpgradeData::UpgradePathItem>());
    read(turrets, upgradeData ? upgradeData->turretUpgrades : std::vector<UpgradeData::UpgradePathItem>());
}

// Clears m_IsInitializes so that Initialize can build new slots. The upgrade levels stay as they
// are; ResetWeapons is what lowers them.
void WeaponHandler::ResetWeaponSlots() {
    for (const Ref<WeaponSlot>& slot : weaponSlots)
        if (slot) engine::Destroy(slot->object);
    weaponSlots.clear();
    for (SceneObject& child : object->Children())
        if (child.name.Text().find("Debuff") != std::string::npos) engine::Destroy(&child);
    m_IsInitializes = false;
}

void WeaponHandler::OnFirstTick() {
    UpdateManager::RegisterWhenAvaliable(this, UpdateType::UPDATE, UpdateCategory::System, true);
}

// ---- every frame

void WeaponHandler::UpdateMe() {
    // Tried again in each frame until it succeeds, because the player or the HUD may come later
    // than the aircraft.
    if (playerAircraft && !playerUi) ConnectHud();
    const bool run = TimersRun();
    if (playerUi) {
        const auto adjust = [run](const Ref<HUD_BarHandler>& bar, float speed) {
            if (!bar) return;
            bar->blockFilling = !run;
            bar->fillTimerSpeed = speed;
        };
        // The bars get the same speeds as the timers. They are set before the return below, so
        // that they also stop when the timers do.
        adjust(playerUi->weaponTimeBar, w_Timer_Speed);
        adjust(playerUi->turretTimeBar, t_Timer_Speed);
    }
    if (!run) return;
    CountDown(weapons, w_Timer_Speed);
    CountDown(turrets, t_Timer_Speed);
}

// Stops the HUD's time bars, because the upgrade levels of a player who is shot down lose no time until the next life.
void WeaponHandler::OnDeactivated() {
    VaskModularUnitModule::OnDeactivated();
    if (!playerUi) return;
    for (const Ref<HUD_BarHandler>& bar : {playerUi->weaponTimeBar, playerUi->turretTimeBar})
        if (bar) bar->blockFilling = true;
}

// Returns whether the upgrade levels lose time. Those of players do so only while the player fires.
bool WeaponHandler::TimersRun() const {
    // Units without a player lose their upgrades whether they fire or not.
    if (!playerAircraft) return true;
    Ref game = GameController::Instance();
    const Ref<Player>& player = playerAircraft->player;
    return player && player->input && player->input->GetFireState() && playerAircraft->healthHandler->hp > 0 && game &&
           game->IsShootingForWingmanAllowed();
}

// Level 0 never runs out. At speed 2, a level of 10 s lasts 5 s. Only one level is lost at a time,
// since Degrade restarts the timer with the time of the level below.
void WeaponHandler::CountDown(Branch& branch, float speed) {
    if (branch.level <= 0) return;
    branch.timer -= VaskTime::player.deltaTime * speed;
    if (branch.timer < 0) Degrade(branch);
}

void WeaponHandler::ConnectHud() {
    if (!playerAircraft->player) return;
    playerUi = playerAircraft->player->playerUi;
    if (!playerUi) return;
    ShowLevel(weapons);
    if (weapons.level == 0) ShowTimer(weapons, FLT_MAX);
}

// A level without an entry in icons is shown without a picture.
void WeaponHandler::ShowLevel(const Branch& branch) {
    if (!playerUi) return;
    const Icons icons = branch.level < int(branch.icons.size()) ? branch.icons[std::size_t(branch.level)] : Icons();
    if (branch.isTurret) playerUi->UpdateTurret(icons.small.Get(), branch.level, branch.timer);
    else playerUi->UpdateWeapon(icons.large.Get(), branch.level, branch.timer);
}

void WeaponHandler::ShowTimer(const Branch& branch, float duration) {
    if (!playerUi) return;
    if (branch.isTurret) playerUi->ResetTurretFillBar(duration);
    else playerUi->ResetWeaponFillBar(duration);
}

// ---- upgrade levels

Ref<engine::Sprite> WeaponHandler::UpgradeWeapons() { return Upgrade(weapons); }
Ref<engine::Sprite> WeaponHandler::UpgradeTurrets() { return Upgrade(turrets); }
void WeaponHandler::DegradeWeapons() { Degrade(weapons); }
void WeaponHandler::DegradeTurrets() { Degrade(turrets); }
// Applies the present level to the slots again and restarts its time.
void WeaponHandler::SetWeaponUpgradeState() { SetUpgradeState(weapons); }
void WeaponHandler::SetTurretUpgradeState() { SetUpgradeState(turrets); }

// With 4 levels, level 1 goes up to 2, while level 3 is the highest and only gets its time anew.
// With m_RandomPowerUp the new level does not depend on the present one, so it can also be lower.
// Returns the large icon, even for turrets, or null if there is none.
Ref<engine::Sprite> WeaponHandler::Upgrade(Branch& branch) {
    DisableParentedProjectiles(branch.isTurret);
    if (branch.level < maxUpgradeStateWeapon - 1) {
        branch.level = m_RandomPowerUp ? engine::Random::Play().Int(1, maxUpgradeStateWeapon) : branch.level + 1;
        SetUpgradeState(branch);
        UpgradeCollectPlayerFX();
        ShowLevel(branch);
    } else {
        ResetTimer(branch);
    }
    return IconOf(branch, branch.level);
}

void WeaponHandler::Degrade(Branch& branch) {
    if (branch.level > 0) {
        DisableParentedProjectiles(branch.isTurret);
        --branch.level;
        SetUpgradeState(branch);
    }
    // This has to follow SetUpgradeState, whose ResetTimer has just set the bar to the duration of
    // level 0.
    if (branch.level == 0 && !branch.isTurret) ShowTimer(branch, FLT_MAX);     // the bar stays full
    ShowLevel(branch);
}

// Goes down level by level, so that slots, timers and HUD pass through the same steps as when the
// time runs out.
void WeaponHandler::ResetWeapons() {
    for (Branch* branch : {&weapons, &turrets})
        while (branch->level > 0) Degrade(*branch);
}

// Turret slots follow only the turret branch, all other slots only the weapon branch.
void WeaponHandler::SetUpgradeState(Branch& branch) {
    ResetTimer(branch);
    for (const Ref<WeaponSlot>& slot : weaponSlots)
        if (slot && slot->IsTurret() == branch.isTurret) slot->SetUpgradeState(branch.level, false);
}

void WeaponHandler::ResetTimer(Branch& branch) {
    const std::vector<float>& durations = branch.durations;
    branch.timer = branch.isTurret ? t_UpgradeTimer : w_UpgradeTimer;
    // The durations are indexed by level, and the last one serves all higher levels: with 20, 15
    // and 10 s, level 1 gets 15 s and level 5 gets 10 s.
    if (!durations.empty()) branch.timer = durations[std::min(std::size_t(branch.level), durations.size() - 1)];
    branch.timer += extraUpgradeDurationValue;
    ShowTimer(branch, branch.timer);
}

// The extra time stays at 0 or above, so +5 followed by -8 leaves 0. It counts from the next
// ResetTimer on.
void WeaponHandler::ModifyUpgradeDuration(float modValue) {
    extraUpgradeDurationValue = std::max(0.0f, extraUpgradeDurationValue + modValue);
}

Ref<engine::Sprite> WeaponHandler::IconOf(const Branch& branch, int level) {
    return level >= 0 && level < int(branch.icons.size()) ? branch.icons[std::size_t(level)].large : nullptr;
}

void WeaponHandler::UpgradeCollectPlayerFX() {
    Ref effects = EffectsPool::Instance();
    if (effects) effects->Get(FXPoolDict::AircraftUpgrade, object, true);
}

} // namespace Vask
