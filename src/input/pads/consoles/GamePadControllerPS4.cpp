/*
 * Polls the console for each slot in every frame, announces pads that come and go, and then lets
 * the connected pads move their following sounds.
 */
#include "input/pads/consoles/GamePadControllerPS4.h"

#include "input/pads/consoles/GamePadDevicePS4.h"

namespace Vask {

void GamePadControllerPS4::Update() {
    GamePadController::Update();
    UpdateGamePads();
    for (const Pad& pad : GetGamePads())
        if (auto* device = dynamic_cast<GamePadDevicePS4*>(pad.get())) device->UpdateDevice();
}

void GamePadControllerPS4::UpdateGamePads() {
    for (int slot = 0; slot < MAX_GAMEPADS; ++slot) {
        Pad& pad = gamePads[std::size_t(slot)];
        const bool isConnected = IsConnected(slot);
        // A new pad is in its slot before handlers run; a lost one has already left it.
        if (isConnected && !pad) (*GamePadConnected)(pad = std::make_shared<GamePadDevicePS4>(slot));
        else if (!isConnected && pad) (*GamePadDisconnected)(std::exchange(pad, nullptr));
    }
}

} // namespace Vask
