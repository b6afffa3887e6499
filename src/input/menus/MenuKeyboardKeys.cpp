/*
 * Translates pad buttons and axes into keys and asks the engine about those. Both
 * GetKeyboardEquivalent overloads map a name to the key lists, and presses, holds, axes and
 * support all go through them, so a change to a list affects all of these at once. An empty list
 * means that the button or side is not supported and never active. The mouse wheel and mouse
 * buttons are handled apart from the lists.
 */
#include "input/menus/MenuKeyboardKeys.h"

#include "engine/input/Input.h"
#include "engine/object/Fields.h"
#include "input/pads/GamePadDevice.h"

#include <algorithm>

namespace Vask {

FIELDS(MenuKeyboardKeys, UpdateBaseMono, ButtonA, ButtonB, ButtonX, ButtonY, ButtonLeftShoulder, ButtonRightShoulder, ButtonStart,
       ButtonSelect, ButtonPushAnalogRight, ButtonPushAnalogLeft, ButtonMenu, AxisLeftAnalogXNegative, AxisLeftAnalogXPositive,
       AxisLeftAnalogYNegative, AxisLeftAnalogYPositive, AxisDPadXNegative, AxisDPadXPositive, AxisDPadYNegative, AxisDPadYPositive,
       AxisRightAnalogXNegative, AxisRightAnalogXPositive, AxisRightAnalogYNegative, AxisRightAnalogYPositive, AxisShoulderLeft,
       AxisShoulderRight)

static bool IsAnyHeld(std::span<const engine::Key> keys) {
    // False for an empty list.
    return std::ranges::any_of(keys, [](engine::Key key) { return engine::Input::IsHeld(key); });
}

bool MenuKeyboardKeys::GetButtonDown(GamePadButton button) const {
    const int wheel = engine::Input::WheelStep();
    // A wheel step counts only as a press. GetButton does not look at the wheel, so a step never
    // reads as held.
    if (button == GamePadButton::kButtonLeftShoulderUpper && wheel > 0) return true;
    if (button == GamePadButton::kButtonRightShoulderUpper && wheel < 0) return true;
    // Keys count one by one: pressing Space while Return is held is a new press of A.
    return std::ranges::any_of(GetKeyboardEquivalent(button), [](Key key) { return engine::Input::WentDown(key); });
}

bool MenuKeyboardKeys::GetButton(GamePadButton button) const { return IsAnyHeld(GetKeyboardEquivalent(button)); }

float MenuKeyboardKeys::GetAxis(GamePadAxis axis) const {
    const Sides sides = GetKeyboardEquivalent(axis);
    // With only LeftArrow held, the positive side fails and the negative one gives -1.
    return IsAnyHeld(sides.positive) ? 1 : IsAnyHeld(sides.negative) ? -1 : 0;
}

bool MenuKeyboardKeys::GetAnyButtonPressed() const {
    static constexpr Key mouse[] = {Key::MouseLeft, Key::MouseRight, Key::MouseMiddle};
    // Keys go through GetButtonDown, so one held since an earlier frame does not count, while a
    // wheel step does.
    return IsAnyHeld(mouse) || std::ranges::any_of(GamePadDevice::allButtons, [&](GamePadButton button) { return GetButtonDown(button); });
}

bool MenuKeyboardKeys::GetAnyAxisMoved() const {
    return std::ranges::any_of(GamePadDevice::allAxes, [&](GamePadAxis axis) { return GetAxis(axis) != 0; });
}

bool MenuKeyboardKeys::IsSupported(GamePadAxis axis) const {
    const Sides sides = GetKeyboardEquivalent(axis);
    // One side is enough, since the shoulder axes have no negative keys.
    return !sides.negative.empty() || !sides.positive.empty();
}

// The span points into the member list, so it must not be kept across a change to that list.
std::span<const engine::Key> MenuKeyboardKeys::GetKeyboardEquivalent(GamePadButton button) const {
    using enum GamePadButton;
    switch (button) {
    case kButtonA: return ButtonA;
    case kButtonB: return ButtonB;
    case kButtonX: return ButtonX;
    case kButtonY: return ButtonY;
    case kButtonLeftShoulderUpper: return ButtonLeftShoulder;
    case kButtonRightShoulderUpper: return ButtonRightShoulder;
    case kButtonStart: return ButtonStart;
    case kButtonSelect: return ButtonSelect;
    case kButtonPushAnalogRight: return ButtonPushAnalogRight;
    case kButtonPushAnalogLeft: return ButtonPushAnalogLeft;
    case kButtonMenu: return ButtonMenu;
    default: return {};
    }
}

// Sides are filled by position, negative first; swapping the two would reverse the axis.
MenuKeyboardKeys::Sides MenuKeyboardKeys::GetKeyboardEquivalent(GamePadAxis axis) const {
    using enum GamePadAxis;
    switch (axis) {
    case kAxisLeftAnalogX: return {AxisLeftAnalogXNegative, AxisLeftAnalogXPositive};
    // By default the left stick and the D-pad share their keys, so code that adds up both axes
    // counts one key twice.
    case kAxisLeftAnalogY: return {AxisLeftAnalogYNegative, AxisLeftAnalogYPositive};
    case kAxisDPadX: return {AxisDPadXNegative, AxisDPadXPositive};
    case kAxisDPadY: return {AxisDPadYNegative, AxisDPadYPositive};
    case kAxisRightAnalogX: return {AxisRightAnalogXNegative, AxisRightAnalogXPositive};
    case kAxisRightAnalogY: return {AxisRightAnalogYNegative, AxisRightAnalogYPositive};
    // Without a negative side the result is 0 or 1, which fits the range of a trigger.
    case kAxisShoulderLeft: return {{}, AxisShoulderLeft};
    case kAxisShoulderRight: return {{}, AxisShoulderRight};
    default: return {};
    }
}

} // namespace Vask
