#pragma once

#include "engine/draw/Texture.h"

namespace engine {

class Camera;
class DrawList;
class Renderer;

/// Draws what the cameras see.
class Drawing {
public:
    /// Finds out which camera sees which renderer. Called every frame after everything has moved, with or without a display.
    static void Update();
    /// Draws what `Update` found, and shows it in the window. Does nothing without a window.
    static void Draw();

    /// For displays that need pictures between two steps: keeps what `Update` found, without drawing it.
    static void Keep();
    /// Draws and shows a picture between the last two that were kept: 0 is the older one, 1 the newer.
    static void DrawBetween(float part);

    /// Since the program was started.
    static std::int64_t PicturesShown();
    /// The last picture drawn; empty if there was none.
    static Picture Screenshot();

    struct Counts {
        int drawCalls = 0;
        int renderers = 0;      // painted; counted once for each camera that sees them
        int triangles = 0;
    };
    /// Of the last picture.
    static const Counts& LastCounts();

    /// Sorts and gathers all that a picture consists of, for `Draw` and `Keep`, and for measurements and tests.
    static const DrawList& Gather();

private:
    static void PaintAll(const std::vector<Renderer*>& renderers, const Camera* camera, float pixelsPerUnit);
};

} // namespace engine
