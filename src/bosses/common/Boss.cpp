#include "bosses/common/Boss.h"

#include "bosses/common/BossWeapon.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/WeakSpot.h"
#include "weapons/guns/ShootingHandler.h"

namespace Vask {

FIELDS(Boss, VaskModularUnit, bossDifficulty)

void Boss::SilenceCurrentPhase() {
    for (const Ref<BossWeapon>& weapon : CurrentWeaponUnits())
        if (weapon && weapon->shootingHandler) weapon->shootingHandler->ToggleShooting(false, false);
    for (const Ref<WeakSpot>& spot : CurrentWeakSpots())
        if (spot) spot->colliderHandler->DisableAllColliders(false);
}

} // namespace Vask
