#include "bosses/common/Boss.h"

#include "bosses/common/BossWeapon.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/WeakSpot.h"
#include "weapons/guns/ShootingHandler.h"
#include "world/camera/ALTITUDE.h"

namespace Vask {

FIELDS(Boss, VaskModularUnit, bossDifficulty)

void Boss::AdjustForNewAltitude(ALTITUDE* newAltitude, bool scaleSize, bool) {
    if (altitude && scaleSize) AdjustForNewSize(ALTITUDE::GetScaleFactorForAltitudeChange(altitude, newAltitude));
    altitude = newAltitude;
}

void Boss::AdjustForNewSize(float scaleChange) {
    object->SetLocalScale(object->LocalScale() * scaleChange);
    for (const Ref<WeakSpot>& spot : bossWeakSpotList)
        if (spot) spot->colliderHandler->ResizeAllColliders(scaleChange, false);
}

void Boss::SilenceCurrentPhase() {
    for (const Ref<BossWeapon>& weapon : CurrentWeaponUnits())
        if (weapon && weapon->shootingHandler) weapon->shootingHandler->ToggleShooting(false, false);
    for (const Ref<WeakSpot>& spot : CurrentWeakSpots())
        if (spot) spot->colliderHandler->DisableAllColliders(false);
}

} // namespace Vask
