#pragma once

namespace engine {

/// The picture that cameras without a target draw on, in pixels. Whoever owns the window sets it; without a window
/// it keeps its size, and everything that maps points to the screen works alike.
struct Screen {
    static int width;
    static int height;
};

} // namespace engine
