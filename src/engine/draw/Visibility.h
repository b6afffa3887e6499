#pragma once

#include "engine/draw/Camera.h"
#include "engine/draw/Renderer.h"

#include <span>

namespace engine {

/// Finds out which camera sees which renderer in this frame, with or without a display.
class Visibility {
public:
    struct Seen {
        bool isOverlays = false;                // the renderers draw on the finished picture, and `camera` has no meaning
        Ref<Camera> camera;
        std::vector<Renderer*> renderers;       // in no order
    };

    /// Widens all views a little. True while the display shows more pictures than the game has steps: a picture between two steps
    /// can also show things that are just out of view in one of them.
    static bool seesBeyond;

    static void Add(Renderer& renderer);
    static void Remove(Renderer& renderer);
    static bool WasSeen(const Renderer& renderer);

    static void Update();
    /// In the order in which cameras draw, the overlays last. Calls `Update` again if a renderer was switched off since.
    static const std::vector<Seen>& Views();

private:
    struct View;
    static void Look(Renderer& renderer, std::span<const View> cameras);
};

} // namespace engine
