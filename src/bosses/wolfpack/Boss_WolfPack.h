#pragma once

#include "bosses/common/Boss.h"

namespace Vask {

/// What became of the lost wing.
class Boss_WolfPack : public Boss {
public:
    float ghostMissilesHealingFactor = 2;
    Ref<WeakSpot> alphaWeakSpot;

    /// By what a ghost missile has taken, as long as the alpha lives.
    void HealTheAlphaWolf(float amount);
};

} // namespace Vask
