#pragma once

#include "core/UpdateBase.h"

#include <vector>

namespace Vask {

class Aircraft;
class EffectPoolItem;

/// Plays the death of an aircraft, and returns it to the pool at the end.
class DeathHandler : public UpdateBaseMono {
public:
    float damageRadius = -1;                // of the blast at the highest altitude; none at 0 or below

    virtual void PoolingSetup(Aircraft*) {}
    /// The tilt that the aircraft may have now, in degrees. 1 forces the immediate explosion.
    virtual void DealDeath(Aircraft* aircraft, float maxTilt, int forcedDeathType);
    /// They go back to the pool with all others that it has used.
    void MarkEffectsToBeRemoved(const std::vector<Ref<EffectPoolItem>>& effectList);

private:
    void CleanUp(Aircraft& aircraft);

    std::vector<Ref<EffectPoolItem>> usedEffects;
};

} // namespace Vask
