#pragma once

#include "engine/draw/Texture.h"

namespace engine {

class GraphicsContext;

/// The pictures of a frame. Works without a display up to the point where something would be drawn.
class Drawing {
public:
    /// Finds out which renderer is seen by which camera. Every frame, after everything has moved.
    static void Update();
    /// Draws what Update found, and shows it in the window.
    static void Draw();

    /// From now on pictures go to this window; null for none.
    static void SetContext(GraphicsContext* context);
    static bool HasContext();

    /// The last picture drawn; empty if there was none.
    static Picture Screenshot();

    struct Counts {
        int drawCalls = 0;
        int renderers = 0;      // painted, once for each camera
        int triangles = 0;
    };
    /// Of the last picture.
    static const Counts& LastCounts();
};

} // namespace engine
