/*
 * Counts down a pause while an axis is moved; letting go ends it at once.
 */
#include "input/HeldInput.h"

#include "core/time/Waits.h"

namespace Vask {

bool HeldInput::Steps(bool isPressed, bool isAnyAxisMoved) {
    rest = isAnyAxisMoved ? rest - MenuDeltaTime() : 0;
    if (!isPressed || rest > 1e-4f) return false;
    rest = repeatSeconds;
    return true;
}

} // namespace Vask
