#pragma once

#include "engine/base/Static.h"

namespace Vask {

/// Keeps garbage collection out of the fights, on systems that have one. Here unused memory is freed at once, so there is nothing
/// to switch.
struct GcController {
    static inline engine::Static<bool> Enabled = true;

    static void Enable() {}
    static void Disable() {}
};

} // namespace Vask
