/*
 * Turns its owner's guns into rocket launchers by pointing them at one shared set of rocket data.
 * PostInitialization fills that data after the rockets have been pooled. Trigger and ApplyEffect
 * pick the guns with the same filter, so an accepted trigger has something to change. Each gun's
 * former state is recorded in `changes`, and undoing that gives the guns back.
 */
#include "skills/active/RocketShotsSkill.h"

#include "core/types/SkillLabel.h"
#include "core/types/SkillTypes.h"
#include "core/types/SoundFxLabel.h"
#include "database/GlobalVibrationData.h"
#include "engine/draw/Sprite.h"
#include "flow/game/GameController.h"
#include "input/vibration/VibrationManager.h"
#include "weapons/guns/Weapon.h"
#include "weapons/guns/WeaponHandler.h"
#include "weapons/guns/WeaponSlot.h"
#include "weapons/pool/ProjectilePool.h"
#include "wingmen/Wingman.h"

namespace Vask {

static constexpr std::string_view ROCKET_PREFAB_NAME = "ROCKET_Skill";

RocketShotsSkill::RocketShotsSkill() : PilotActiveSkill(ActiveSkillType::OFFENSIVE, SkillPriority::HIGH) {
    staysActive = true;
    displayFullscreenEffect = false;
}

void RocketShotsSkill::SkillUnlockSetup() {
    Ref pool = ProjectilePool::Instance();
    // Without a pool the flag stays unset, so that a later call can still make the rockets.
    if (!pool || projectilePoolingDone) return;
    pool->Initialize();
    if (ProjectileData* rocket = pool->GetProjectileData(ROCKET_PREFAB_NAME)) pool->GenerateNewPoolObject(*rocket, 50, true);
    projectilePoolingDone = true;
}

void RocketShotsSkill::PostInitialization() {
    // Does nothing if the level has already made the rockets; otherwise they are made here, ahead
    // of the lookup below.
    SkillUnlockSetup();
    rocketData.weaponIcon = GetCurrentButtonSprite();
    rocketData.soundEffect = WeaponSounds::MissileShort;
    rocketData.timeToReload = Value(2);

    ProjectileWeaponData& shot = rocketData.projectileWeaponData.emplace();
    shot.projectileData = ProjectilePool::Instance()->GetProjectileData(ROCKET_PREFAB_NAME);
    shot.damageMin = Value(0);
    shot.damageMax = Value(1);
    shot.flightSpeed = Value(3);
    shot.useSpawnVibration = true;
    shot.spawnVibrationType = VibrationType::Skill_Rockets;
    shot.spawnVibrationCurve = VibrationManager::Curves().specialSkillData.skillRocketLaunch;
}

std::vector<Ref<Weapon>> RocketShotsSkill::ExchangeableWeapons() const {
    std::vector<Ref<Weapon>> found;
    for (const Ref<WeaponSlot>& slot : skilledWingman->weaponHandler->weaponSlots)
        for (const Ref<Weapon>& weapon : slot->weapons) {
            // Turrets and empty slots are passed over, and so are weapons without data, which the
            // next line would dereference.
            if (slot->IsTurret() || !weapon || !weapon->weaponData) continue;
            const auto& shot = weapon->weaponData->projectileWeaponData;
            if (shot && shot->projectileData && !shot->notExchangeable) found.push_back(weapon);
        }
    return found;
}

// Even a forced trigger fails if no gun can be exchanged.
bool RocketShotsSkill::Trigger(bool forced) { return !ExchangeableWeapons().empty() && PilotActiveSkill::Trigger(forced); }

bool RocketShotsSkill::PassedTriggerCheck() { return !isActive && GameController::Instance()->IsShootingForWingmanAllowed(); }

void RocketShotsSkill::ApplyEffect(const Wingmen&) {
    for (const Ref<Weapon>& weapon : ExchangeableWeapons()) {
        // Adds only the difference between the two reload times. With 0.5 for rockets and 2 for
        // the gun it adds -1.5, so a reload time of 2 becomes 0.5. This must come before
        // weaponData is replaced, or the difference would be 0.
        changes.Add(weapon, &Weapon::weaponReloadTime, rocketData.timeToReload - weapon->weaponData->timeToReload);
        // The captures copy the gun's present data pointer and projectile name, so they too must
        // be taken before the exchange below.
        changes.OnUndo(weapon, [data = weapon->weaponData, projectile = weapon->m_ProjectileName](Weapon& same) {
            same.weaponData = data;
            same.m_ProjectileName = projectile;
        });
        // A gun that fires beams may be in a reload of several seconds. Shortens this reload, so that the rockets need not wait
        // for it.
        weapon->weaponReloadTimer = std::min(weapon->weaponReloadTimer, rocketData.timeToReload);
        // The gun now points into this skill object, which therefore has to outlive the exchange.
        weapon->weaponData = &rocketData;
        weapon->m_ProjectileName = ROCKET_PREFAB_NAME;
    }
    effectAtPilot.Hold(changes, 0, *skilledWingman, RelativeHeight::UNDER);
    PlaySound(SoundFxLabel::PilotSystemSkillRocket);
}

SKILL(ROCKET_SHOTS, RocketShotsSkill)

} // namespace Vask
