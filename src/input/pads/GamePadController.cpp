#include "input/pads/GamePadController.h"

#include "input/vibration/VibrationManager.h"

namespace Vask {

void GamePadDevice::UpdateVibration() { Vibrate(lastVibration = VibrationManager::GetValue(index)); }

void GamePadController::Update() {
    for (const Pad& pad : GetGamePads()) pad->UpdateVibration();
}

} // namespace Vask
