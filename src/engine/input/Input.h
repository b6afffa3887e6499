#pragma once

#include "engine/input/Key.h"
#include "engine/input/Touch.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// Keys, mouse and fingers, as they are in this frame. "Went down" holds for exactly one frame, and a press that was
/// shorter than a frame lasts one. The left mouse button is also a finger, and the first finger also the left mouse
/// button. For pads and their slots, see Pad.
class Input {
public:
    static bool IsHeld(Key key);
    static bool WentDown(Key key);
    static bool WentUp(Key key);
    /// Any key or mouse button.
    static bool IsAnyHeld();
    static bool AnyWentDown();

    /// Returns where the mouse is: pixels from the lower left corner of the picture.
    static Vec2 MousePosition();
    /// Returns how many notches the mouse wheel has turned in this frame; up is positive.
    static float MouseWheel();
    /// -1 or 1 in the frame in which the wheel completes a notch, otherwise 0. A swipe on a trackpad counts as one notch, and so
    /// does a quick turn of the wheel.
    static int WheelStep();

    /// Returns the fingers on the screen, in the order in which they touched it. A lifted finger stays in the list for one frame.
    static const std::vector<Touch>& Touches();
    static int TouchCount() { return int(Touches().size()); }
    static bool AnyFingerWentDown();

    /// Returns an axis, -1 to 1, by its name: "Horizontal" or "Vertical" (arrows, WASD, any pad's left stick and d-pad), "Axis 1"
    /// to "Axis 8" of any pad, "joystick 1 analog 0" of the pad in slot 0. "Mouse ScrollWheel" gives `MouseWheel`, other names 0.
    static float Axis(std::string_view name);
    /// A button of a pad by its name: "joystick 1 button 0" is button 0 of the pad in slot 0.
    static bool IsHeld(std::string_view padButton);
    static bool WentDown(std::string_view padButton);
    static bool WentUp(std::string_view padButton);

    /// Returns the text typed in this frame, if between StartTyping and StopTyping. Phones show their keyboard meanwhile.
    static const std::string& TypedText();
    static void StartTyping();
    static void StopTyping();
    static bool IsTyping();

    /// The first step of a frame: takes in what has happened since the last frame.
    static void Advance();
    /// Forgets everything that is held, and all pads. Called when the game closes, and between tests.
    static void Reset();
};

} // namespace engine
