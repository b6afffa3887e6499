#pragma once

#include "input/pads/GamePadDevice.h"

#include <string>

namespace Vask {

/// A console's pad. The engine knows its buttons and axes by names such as "joystick 1 button 0", where 1 stands for the pad in
/// the first slot. The pad does not rumble.
class GamePadDeviceNamed : public GamePadDevice {
public:
    using GamePadDevice::GamePadDevice;

    /// Returns the engine's name of the button or axis, or an empty text if the pad does not have it.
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
