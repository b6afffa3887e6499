#pragma once

#include "core/types/InputTypes.h"
#include "input/vibration/VibrationKey.h"

namespace Vask {

/// A pad in one of the game's slots. Players and menus may keep it after the pad is unplugged; then nothing is pressed.
class GamePadDevice {
public:
    explicit GamePadDevice(int index) : index(index) {}
    virtual ~GamePadDevice() = default;

    static constexpr GamePadButton allButtons[] = {
        GamePadButton::kButtonA, GamePadButton::kButtonB, GamePadButton::kButtonX, GamePadButton::kButtonY,
        GamePadButton::kButtonLeftShoulderUpper, GamePadButton::kButtonRightShoulderUpper, GamePadButton::kButtonStart,
        GamePadButton::kButtonSelect, GamePadButton::kButtonPushAnalogRight, GamePadButton::kButtonPushAnalogLeft, GamePadButton::kButtonMenu};
    static constexpr GamePadAxis allAxes[] = {
        GamePadAxis::kAxisRightAnalogX, GamePadAxis::kAxisRightAnalogY, GamePadAxis::kAxisDPadX, GamePadAxis::kAxisDPadY,
        GamePadAxis::kAxisLeftAnalogX, GamePadAxis::kAxisLeftAnalogY, GamePadAxis::kAxisShoulderLeft, GamePadAxis::kAxisShoulderRight};

    bool InUse = false;                 // somebody plays with it

    /// Returns the pad's slot.
    int Index() const { return index; }
    void ChangeGamepadIndex(int slot) { index = slot; }

    virtual bool IsButtonSupported(GamePadButton) const { return true; }
    virtual bool IsAxisSupported(GamePadAxis) const { return true; }

    /// Whether the button went down in this frame.
    virtual bool GetButtonDown(GamePadButton button) const = 0;
    virtual bool GetButtonUp(GamePadButton button) const = 0;
    /// Whether the button is held.
    virtual bool GetButton(GamePadButton button) const = 0;
    bool AnyWentDown() const;
    /// From 0 to 1 for triggers, from -1 to 1 for all others. Callers have to apply a dead zone.
    virtual float GetAxis(GamePadAxis axis) const = 0;
    /// Whether any button is held.
    virtual bool GetAnyButtonPressed() const = 0;
    virtual bool GetAnyAxisMoved() const = 0;

    /// Sets the rumble for this frame.
    virtual void Vibrate(const VibrationKey& key) = 0;
    /// Lets the pad rumble as VibrationManager says for its slot.
    void UpdateVibration();
    const VibrationKey& LastVibration() const { return lastVibration; }

private:
    int index;
    VibrationKey lastVibration;
};

} // namespace Vask
