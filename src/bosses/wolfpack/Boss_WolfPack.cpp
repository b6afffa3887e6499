#include "bosses/wolfpack/Boss_WolfPack.h"

#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"

namespace Vask {

FIELDS(Boss_WolfPack, Boss, ghostMissilesHealingFactor)

void Boss_WolfPack::HealTheAlphaWolf(float amount) {
    if (alphaWeakSpot && alphaWeakSpot->GetCurrentHealth() > 0) alphaWeakSpot->healthHandler->Heal(amount * ghostMissilesHealingFactor, nullptr);
}

} // namespace Vask
