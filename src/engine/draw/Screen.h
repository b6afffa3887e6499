#pragma once

namespace engine {

/// The size of the game's picture in pixels. It follows the window (see Display). Without a window there is a size too, so that
/// points can be mapped to the screen all the same.
struct Screen {
    static int width;
    static int height;
};

} // namespace engine
