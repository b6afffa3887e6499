#pragma once

#include "engine/draw/Camera.h"
#include "engine/draw/Renderer.h"

#include <span>

namespace engine {

/// Who sees what in this frame. True without a display.
class Visibility {
public:
    struct Seen {
        bool isOverlays = false;                // what lies on the finished picture, seen by no camera
        Ref<Camera> camera;
        std::vector<Renderer*> renderers;       // in no order
    };

    /// Pictures between two steps show what has just left, and where what comes was before.
    static bool seesBeyond;

    static void Add(Renderer& renderer);
    static void Remove(Renderer& renderer);
    static bool WasSeen(const Renderer& renderer);

    static void Update();
    /// In the order in which cameras draw, the overlays last. Looks again if something was switched off since.
    static const std::vector<Seen>& Views();

private:
    struct View;
    static void Look(Renderer& renderer, std::span<const View> cameras);
};

} // namespace engine
