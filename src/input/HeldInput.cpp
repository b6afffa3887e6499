#include "input/HeldInput.h"

#include "core/time/Waits.h"

namespace Vask {

bool HeldInput::Steps(bool isHeld, bool isKept) {
    rest = isHeld || isKept ? rest - MenuDeltaTime() : 0;
    if (!isHeld || IsPending()) return false;
    rest = repeatSeconds;
    return true;
}

} // namespace Vask
