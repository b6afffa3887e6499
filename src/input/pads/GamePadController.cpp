/*
 * Passes each pad its slot's rumble and swaps slots, keeping every swapped pad's index equal to
 * its place in the array.
 */
#include "input/pads/GamePadController.h"

#include "input/vibration/VibrationManager.h"

#include <algorithm>

namespace Vask {

bool GamePadDevice::AnyWentDown() const {
    return std::ranges::any_of(allButtons, [this](GamePadButton button) { return GetButtonDown(button); });
}

void GamePadDevice::UpdateVibration() { Vibrate(lastVibration = VibrationManager::GetValue(index)); }

void GamePadController::MakeFirst(const Pad& pad) {
    Pad &first = gamePads[0], &former = gamePads[std::size_t(pad->Index())];
    // Must come before this pad's own index becomes 0: from slot 2, the first pad gets 2, then
    // this one 0.
    if (first) first->ChangeGamepadIndex(pad->Index());
    pad->ChangeGamepadIndex(0);
    std::swap(first, former);
}

void GamePadController::Update() {
    for (const Pad& pad : GetGamePads()) pad->UpdateVibration();
}

} // namespace Vask
