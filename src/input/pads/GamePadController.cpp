#include "input/pads/GamePadController.h"

#include "input/vibration/VibrationManager.h"

namespace Vask {

void GamePadController::Update() {
    for (const Pad& pad : GetGamePads()) pad->Vibrate(VibrationManager::GetValue(pad->Index()));
}

} // namespace Vask
