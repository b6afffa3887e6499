/*
 * Ends an aircraft's death: DealDeath goes straight to CleanUp, which returns the collected
 * effects and then the aircraft to their pools.
 */
#include "units/DeathHandler.h"

#include "units/Aircraft.h"
#include "units/AircraftPool.h"
#include "world/EffectsPool.h"

namespace Vask {

FIELDS(DeathHandler, UpdateBaseMono, damageRadius)

void DeathHandler::DealDeath(Aircraft* aircraft, float, int) { CleanUp(*aircraft); }

void DeathHandler::MarkEffectsToBeRemoved(const std::vector<Ref<EffectPoolItem>>& effectList) {
    usedEffects.insert(usedEffects.end(), effectList.begin(), effectList.end());
}

void DeathHandler::CleanUp(Aircraft& aircraft) {
    if (Ref effects = EffectsPool::Instance())
        for (const auto& item : usedEffects) effects->BackToPool(item, false);
    // Emptied even without an effects pool, so that a later death does not return the same effects
    // again.
    usedEffects.clear();
    if (Ref pool = AircraftPool::Instance()) pool->BackToPool(&aircraft, true);
}

} // namespace Vask
