#pragma once

#include "engine/base/BlockCount.h"
#include "units/VaskModularUnit.h"

namespace Vask {

/// Decides when a unit fires.
class ShootingHandler : public VaskModularUnitModule {
public:
    Ref<VaskModularUnit> rootUnit;          // who is credited with the shots
    bool isActive = true;
    bool fireState = false;                 // it wants to fire now
    bool alwaysAllowShooting = false;       // whatever the level says
    bool forceBlockShooting = false;
    bool allowAutoActivation = true;        // the activation delay may run
    float shootingRateModifier = 1;
    float damageModifier = 1;
    float bulletSpeedModifier = 1;
    float reloadExtraTime = 0;              // seconds, for every weapon
    float shootingAngleModifier = 0;
    float criticalHitModifier = 0;
    float criticalMultiplier = 2;
    float shootingAccuracy = 1;

    void Initialize(float damage, float startShootDelay, float reloadExtra, float angleMod, float critMod, float critMulti,
                    bool startUpdate);
    /// Out of the pool: damage and delay as they were at first.
    void PoolInitialisation();
    /// `forced` also sets or clears a block that only a forced call clears again.
    void ToggleShooting(bool enabled, bool forced);
    void BlockShooting(bool block);
    bool IsShootingBlocked() const { return !isActive || blockShooting || forceBlockShooting; }

    /// Adds a request from outside, or takes one back.
    void SetBlockedFromExternal(bool block);

    // Seconds until it may fire for the first time.
    void ResetActivationTimer() { activationTimer = m_InitShootingDelay; }
    void ModifyStartingTime(float startMod, bool modifyInitialDelay);
    void ResetModifiers(float shootingRate, float damage, float bulletSpeed, float reloadExtra);

private:
    float activationTimer = 0;
    float m_InitDamageModifier = 0;
    float m_InitShootingDelay = 0;
    bool blockShooting = false;
    engine::BlockCount blockedExternalCounter;
};

} // namespace Vask
