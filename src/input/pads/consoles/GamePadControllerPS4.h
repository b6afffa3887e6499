#pragma once

#include "input/pads/GamePadController.h"

#include <functional>

namespace Vask {

/// The pads of a console that is asked in every frame which of them are there. Nobody makes one on this platform.
class GamePadControllerPS4 final : public GamePadController {
public:
    std::function<bool(int slot)> IsConnected = [](int) { return false; };      // the console's answer

    void Update() override;
    void UpdateGamePads();
};

} // namespace Vask
