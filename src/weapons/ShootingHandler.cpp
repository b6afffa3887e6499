/*
 * Keeps the switches and modifiers that control a unit's fire. Initialize stores damage and delay
 * twice, as working values and as starting values, and PoolInitialisation copies the starting
 * values back for the next use. The blocks are separate flags, and one of them is enough for
 * IsShootingBlocked.
 */
#include "weapons/ShootingHandler.h"

#include "core/UpdateManager.h"

namespace Vask {

FIELDS(ShootingHandler, VaskModularUnitModule)

void ShootingHandler::Initialize(float damage, float startShootDelay, float reloadExtra, float angleMod, float critMod,
                                 float critMulti, bool startUpdate) {
    damageModifier = m_InitDamageModifier = damage;
    activationTimer = m_InitShootingDelay = startShootDelay;
    reloadExtraTime = reloadExtra;
    shootingAngleModifier = angleMod;
    criticalHitModifier = critMod;
    criticalMultiplier = critMulti;
    allowAutoActivation = true;
    UpdateManager::RegisterWhenAvaliable(this, UpdateType::UPDATE, UpdateCategory::ModularUnit, startUpdate);
}

void ShootingHandler::PoolInitialisation() {
    damageModifier = m_InitDamageModifier;
    ResetActivationTimer();
}

void ShootingHandler::ToggleShooting(bool enabled, bool forced) {
    fireState = isActive = alwaysAllowShooting || enabled;
    blockShooting = !isActive;
    // An unforced call leaves this flag alone, so after ToggleShooting(false, true) a plain
    // ToggleShooting(true, false) does not free the unit.
    if (forced && !alwaysAllowShooting) forceBlockShooting = !enabled;
    allowAutoActivation = enabled;
}

void ShootingHandler::BlockShooting(bool block) {
    blockShooting = block;
    fireState = false;
}

void ShootingHandler::SetBlockedFromExternal(bool block) {
    if (block) blockedExternalCounter.Add();
    else blockedExternalCounter.Release();
}

void ShootingHandler::ModifyStartingTime(float startMod, bool modifyInitialDelay) {
    activationTimer += startMod;
    // Changing the starting value as well makes the shift last through later resets; otherwise
    // ResetActivationTimer undoes it.
    if (modifyInitialDelay) m_InitShootingDelay += startMod;
}

void ShootingHandler::ResetModifiers(float shootingRate, float damage, float bulletSpeed, float reloadExtra) {
    shootingRateModifier = shootingRate;
    damageModifier = damage;
    bulletSpeedModifier = bulletSpeed;
    reloadExtraTime = reloadExtra;
}

} // namespace Vask
