#pragma once

namespace engine {

/// Passes what the system reports of window, keyboard, mouse, touch screen and pads on to Display, Frame and Input.
class Devices {
public:
    /// Prepares the devices. If the system does not support pads, logs a warning, and the game goes on without them.
    static void Open();
    static void Close();

    /// Passes on all events since the last call. While an input script plays the game, passes on only the request to quit, so
    /// that every run goes the same way.
    static void Poll(bool isScripted = false);
    /// Sets the motors of all pads to the strength that the game wants in this frame.
    static void Rumble();

    /// Sets whether the keyboard acts as a pad, for developers who have no pad at hand.
    static void SetKeyboardPad(bool isPad);
};

} // namespace engine
