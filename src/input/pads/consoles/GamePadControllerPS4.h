#pragma once

#include "input/pads/GamePadController.h"

#include <functional>

namespace Vask {

/// The pads of a console, which has to be asked in every frame which of them are plugged in. Computers, phones and
/// tablets have a GamePadControllerMapped instead.
class GamePadControllerPS4 final : public GamePadController {
public:
    std::function<bool(int slot)> IsConnected = [](int) { return false; };      // whether the console has a pad in this slot

    void Update() override;
    void UpdateGamePads();
};

} // namespace Vask
