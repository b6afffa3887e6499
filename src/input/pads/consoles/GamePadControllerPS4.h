#pragma once

#include "input/pads/GamePadController.h"

#include <functional>

namespace Vask {

/// The pads of a console, which has to be asked in every frame which of them are plugged in. Not used on this platform.
class GamePadControllerPS4 final : public GamePadController {
public:
    std::function<bool(int slot)> IsConnected = [](int) { return false; };      // the console's answer

    void Update() override;
    void UpdateGamePads();
};

} // namespace Vask
