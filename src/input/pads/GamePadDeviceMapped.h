#pragma once

#include "input/pads/GamePadDevice.h"

namespace engine {
class Pad;
}

namespace Vask {

/// A pad that is connected to the machine on which the game runs.
class GamePadDeviceMapped final : public GamePadDevice {
public:
    GamePadDeviceMapped(int index, engine::Pad* device) : GamePadDevice(index), device(device) {}

    engine::Pad* device;                // may be exchanged for another pad, while the slot and its player stay

    bool GetButtonDown(GamePadButton button) const override;
    bool GetButtonUp(GamePadButton button) const override;
    /// The menu button counts as held only in the frame in which it goes down.
    bool GetButton(GamePadButton button) const override;
    float GetAxis(GamePadAxis axis) const override;
    bool GetAnyButtonPressed() const override;
    bool GetAnyAxisMoved() const override;
    void Vibrate(const VibrationKey& key) override;
};

} // namespace Vask
