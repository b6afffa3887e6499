#pragma once

#include "engine/base/Static.h"

namespace Vask {

/// Some systems collect the memory that is no longer used from time to time, and should not do so in the middle of a fight.
/// On this one it is free at once, so there is nothing to switch.
struct GcController {
    static inline engine::Static<bool> Enabled = true;

    static void Enable() {}
    static void Disable() {}
};

} // namespace Vask
