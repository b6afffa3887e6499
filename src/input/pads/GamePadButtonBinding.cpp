/*
 * Takes buttons out of an action's active list and asks a pad about those left; with none left,
 * the answer is no.
 */
#include "input/pads/GamePadButtonBinding.h"

#include <algorithm>

namespace Vask {

void GamePadButtonBinding::RemoveButton(GamePadButton button) {
    const auto found = std::ranges::find(activeButtons, button);
    // Removing a button that is not bound does nothing.
    if (found != activeButtons.end()) activeButtons.erase(found);
}

bool GamePadButtonBinding::Any(const GamePadDevice& pad, bool (GamePadDevice::*question)(GamePadButton) const) const {
    return std::ranges::any_of(activeButtons, [&](GamePadButton button) { return (pad.*question)(button); });
}

} // namespace Vask
