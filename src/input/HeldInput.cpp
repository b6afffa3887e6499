#include "input/HeldInput.h"

#include "core/time/Waits.h"

namespace Vask {

bool HeldInput::Steps(bool isHeld) {
    rest = isHeld ? rest - MenuDeltaTime() : 0;
    if (!isHeld || rest > 1e-4f) return false;
    rest = repeatSeconds;
    return true;
}

} // namespace Vask
