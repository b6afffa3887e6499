#include "input/HeldInput.h"

#include "core/time/Waits.h"

namespace Vask {

bool HeldInput::Steps(bool isPressed, bool isAnyAxisMoved) {
    rest = isAnyAxisMoved ? rest - MenuDeltaTime() : 0;
    if (!isPressed || IsPending()) return false;
    rest = repeatSeconds;
    return true;
}

} // namespace Vask
