#pragma once

#include "core/Singleton.h"
#include "core/types/InputTypes.h"
#include "engine/input/Key.h"

#include <span>
#include <vector>

namespace Vask {

/// The keys that stand for a pad's buttons and axes in menus.
class MenuKeyboardKeys : public Singleton<MenuKeyboardKeys> {
public:
    using Key = engine::Key;
    using Keys = std::vector<Key>;

    Keys ButtonA{Key::Return, Key::Space};
    Keys ButtonB{Key::Escape, Key::Backspace};
    Keys ButtonX{Key::X};
    Keys ButtonY{Key::Y};
    Keys ButtonLeftShoulder{Key::Q};
    Keys ButtonRightShoulder{Key::E};
    Keys ButtonStart, ButtonSelect, ButtonPushAnalogRight, ButtonPushAnalogLeft, ButtonMenu;

    Keys AxisLeftAnalogXNegative{Key::A, Key::LeftArrow}, AxisLeftAnalogXPositive{Key::D, Key::RightArrow};
    Keys AxisLeftAnalogYNegative{Key::S, Key::DownArrow}, AxisLeftAnalogYPositive{Key::W, Key::UpArrow};
    Keys AxisDPadXNegative{Key::A, Key::LeftArrow}, AxisDPadXPositive{Key::D, Key::RightArrow};
    Keys AxisDPadYNegative{Key::S, Key::DownArrow}, AxisDPadYPositive{Key::W, Key::UpArrow};
    Keys AxisRightAnalogXNegative, AxisRightAnalogXPositive, AxisRightAnalogYNegative, AxisRightAnalogYPositive;
    Keys AxisShoulderLeft, AxisShoulderRight;

    /// Whether a key for the button went down in this frame. The mouse wheel stands for the shoulders: up is left, down is right.
    bool GetButtonDown(GamePadButton button) const;
    bool GetButton(GamePadButton button) const;
    /// -1, 0 or 1; 1 when both sides are held.
    float GetAxis(GamePadAxis axis) const;
    bool GetAxisPositiv(GamePadAxis axis) const { return GetAxis(axis) > 0; }
    bool GetAxisNegative(GamePadAxis axis) const { return GetAxis(axis) < 0; }
    /// Whether the key of any button went down, or a mouse button is held.
    bool GetAnyButtonPressed() const;
    bool GetAnyAxisMoved() const;

    bool IsSupported(GamePadButton button) const { return !GetKeyboardEquivalent(button).empty(); }
    bool IsSupported(GamePadAxis axis) const;

private:
    struct Sides {
        std::span<const Key> negative, positive;
    };
    std::span<const Key> GetKeyboardEquivalent(GamePadButton button) const;
    Sides GetKeyboardEquivalent(GamePadAxis axis) const;
};

} // namespace Vask
