#pragma once

#include "input/pads/GamePadDevice.h"

#include <string>

namespace Vask {

/// A console's pad, which is read by the engine's names for its slot: "joystick 1 button 0". It does not rumble.
class GamePadDeviceNamed : public GamePadDevice {
public:
    using GamePadDevice::GamePadDevice;

    /// Empty if the pad does not have it.
    std::string NameOf(GamePadButton button) const;
    std::string NameOf(GamePadAxis axis) const;

    bool GetButtonDown(GamePadButton button) const override;
    bool GetButtonUp(GamePadButton button) const override;
    bool GetButton(GamePadButton button) const override;
    bool GetAnyButtonPressed() const override;
    void Vibrate(const VibrationKey&) override {}

protected:
    /// Whether any axis, except the triggers, is farther from rest than `least`.
    bool IsAnyStickBeyond(float least) const;
};

} // namespace Vask
