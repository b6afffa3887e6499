#pragma once

#include "engine/base/Static.h"

namespace Vask {

/// Allows garbage collection while a level loads and after its end, and forbids it during fights. The functions are empty,
/// because this game frees unused memory at once, and so has no garbage collection.
struct GcController {
    static inline engine::Static<bool> Enabled = true;

    static void Enable() {}
    static void Disable() {}
};

} // namespace Vask
