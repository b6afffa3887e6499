#pragma once

namespace engine {

/// Window, keyboard, mouse, touch screen and pads, as the system tells of them.
class Devices {
public:
    /// Without pads, or without any system for them, it says so and the game goes on.
    static void Open();
    static void Close();

    /// Hands on what has happened since the last call. While a script plays, only quitting counts, so that the run goes as
    /// it went before.
    static void Poll(bool isScripted = false);
    /// Passes on how strongly pads are to shake.
    static void Rumble();

    /// Keys act as a pad, for those who have none at hand.
    static void SetKeyboardPad(bool isPad);
};

} // namespace engine
