#pragma once

#include "core/Singleton.h"

namespace Vask {

/// Effects that are used again and again. It stays from level to level.
class EffectsPool : public Singleton<EffectsPool> {
public:
    bool IsInitialized = false;
    float InitializeProgress = 0;       // 0 to 1

    /// Does nothing when it is filled already.
    Routine InitializeAsync();
    /// Between two levels.
    Routine ShrinkPoolSizeToNormal();
};

} // namespace Vask
