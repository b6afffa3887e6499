#pragma once

#include "engine/object/Time.h"

namespace engine {

/// Advances everything in the open scenes by one step. App looks after the window, the sound device and the pads.
class Frame {
public:
    /// Runs one frame, from reading the input to freeing what was destroyed, and advances the clock by `seconds`. Calls `draw`, if
    /// given, once everything has moved.
    static void Step(void (*draw)() = nullptr, float seconds = Time::step);

    /// Tells all enabled components, by OnAppQuit or OnFocus, that the game ends, or has gained or lost the focus.
    static void Quit();
    static void Focus(bool hasFocus);
    static bool HasFocus();

    /// Closes all scenes, and resets the input and the clock.
    static void Reset();
};

/// Calls a function in every frame, right after the clock has advanced, whatever scenes are open. Make it with static lifetime.
class FrameHook {
public:
    explicit FrameHook(void (*call)());
};

} // namespace engine
