/*
 * Ties a turret's gun to the turret's life: its death switches off the shooting, and RespawnSignal
 * brings both back. Setup has to come first, as it stores the two parts and subscribes Silence.
 */
#include "bosses/carrier/DefenseWeapon.h"

#include "bosses/common/BossWeapon.h"
#include "bosses/common/Switcher.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/WeaponSlot.h"

namespace Vask {

FIELDS(DefenseWeapon, Component, respawnFx)

void DefenseWeapon::Setup(WeakSpot* turret, BossWeapon* gun) {
    weakSpot = turret;
    weapon = gun;
    turret->BlockHidingWeaponSlotOnDeath = true;
    turret->healthHandler->OnDeath.Add(this, &DefenseWeapon::Silence);
}

void DefenseWeapon::Silence(int) { weapon->shootingHandler->SetEnabled(false); }

void DefenseWeapon::RespawnSignal() {
    // A turret that is only damaged skips the effect and the revival and just gets its health
    // reset.
    if (weakSpot->isDead) {
        if (respawnFx) respawnFx->Activate();
        weakSpot->ToggleWeakSpot(true, true);
        weapon->defaultWeaponSlot()->object->SetActive(true);
    }
    weakSpot->healthHandler->ResetHealth(-1);
    weapon->shootingHandler->SetEnabled(true);
}

} // namespace Vask
