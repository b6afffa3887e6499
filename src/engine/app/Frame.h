#pragma once

namespace engine {

/// One step of everything that lives in scenes. What the window, the sound device and the pads do stands in App.
class Frame {
public:
    /// Runs one frame of 1/60 s, from reading the input to freeing what was destroyed. Calls `draw`, if given, once everything
    /// has moved.
    static void Step(void (*draw)() = nullptr);

    /// The application ends, or gains or loses focus: every component that listens is told.
    static void Quit();
    static void Focus(bool hasFocus);
    static bool HasFocus();

    /// Back to the first frame with no scene open.
    static void Reset();
};

/// Calls a function in every frame, right after the clock has advanced, whatever scenes are open. Make it with static lifetime.
class FrameHook {
public:
    explicit FrameHook(void (*call)());
};

} // namespace engine
