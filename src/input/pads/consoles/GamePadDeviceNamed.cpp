/*
 * Translates buttons and axes into the engine's joystick names, and answers button queries through
 * them. Names are built anew for each query from the pad's slot. Reading axes is left to derived
 * classes, whose GetAxis the stick check calls.
 */
#include "input/pads/consoles/GamePadDeviceNamed.h"

#include "engine/base/Text.h"
#include "engine/input/Input.h"

#include <algorithm>
#include <cmath>

namespace Vask {

std::string GamePadDeviceNamed::NameOf(GamePadButton button) const {
    using enum GamePadButton;
    // Menu, start and select share number 7, so one press answers to all three.
    static constexpr std::pair<GamePadButton, int> numbers[] = {
        {kButtonA, 0}, {kButtonB, 1}, {kButtonX, 2}, {kButtonY, 3}, {kButtonLeftShoulderUpper, 4}, {kButtonRightShoulderUpper, 5},
        {kButtonMenu, 7}, {kButtonStart, 7}, {kButtonSelect, 7}, {kButtonPushAnalogLeft, 8}, {kButtonPushAnalogRight, 9}};
    // For example, kButtonX in slot 1 becomes "joystick 2 button 2".
    for (const auto& [known, number] : numbers)
        if (known == button) return engine::ToText("joystick ", Index() + 1, " button ", number);
    return {};
}

std::string GamePadDeviceNamed::NameOf(GamePadAxis axis) const {
    using enum GamePadAxis;
    // The position in this list is the axis number, so the order matters: kAxisRightAnalogX at
    // index 3 in slot 0 becomes "joystick 1 analog 3".
    static constexpr GamePadAxis numbered[] = {kAxisLeftAnalogX, kAxisLeftAnalogY, kAxisShoulderRight, kAxisRightAnalogX,
                                               kAxisRightAnalogY, kAxisDPadX, kAxisDPadY, kAxisShoulderLeft};
    const auto found = std::ranges::find(numbered, axis);
    return found == std::end(numbered) ? "" : engine::ToText("joystick ", Index() + 1, " analog ", int(found - numbered));
}

bool GamePadDeviceNamed::GetButtonDown(GamePadButton button) const { return engine::Input::WentDown(NameOf(button)); }
bool GamePadDeviceNamed::GetButtonUp(GamePadButton button) const { return engine::Input::WentUp(NameOf(button)); }
bool GamePadDeviceNamed::GetButton(GamePadButton button) const { return engine::Input::IsHeld(NameOf(button)); }

bool GamePadDeviceNamed::GetAnyButtonPressed() const {
    // Buttons that are still held count too, not just those that went down in this frame.
    return std::ranges::any_of(allButtons, [&](GamePadButton button) { return GetButton(button); });
}

bool GamePadDeviceNamed::IsAnyStickBeyond(float least) const {
    // GetAxis has applied the derived class's dead zone already. The D-pad axes count as sticks
    // here.
    return std::ranges::any_of(allAxes, [&](GamePadAxis axis) {
        return axis != GamePadAxis::kAxisShoulderLeft && axis != GamePadAxis::kAxisShoulderRight && std::abs(GetAxis(axis)) > least;
    });
}

} // namespace Vask
