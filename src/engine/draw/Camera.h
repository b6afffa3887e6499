#pragma once

#include "engine/base/Bounds.h"
#include "engine/draw/Layers.h"
#include "engine/draw/Texture.h"
#include "engine/object/Component.h"

#include <vector>

namespace engine {

ENUM(CameraClear, COLOR, NOTHING)

/// Looks along z at everything of its layers, without perspective. Points map to the screen exactly, drawn or not.
class Camera final : public Component {
public:
    Camera();

    float size = 5;                     // units from the middle of the view to its upper edge
    float nearClip = 0.3f;              // units in front of the camera between which it sees
    float farClip = 500;                //   things; what is parked lies beyond
    int order = 0;                      // higher ones draw later, over the others
    Rect viewport{0, 0, 1, 1};          // the part of the screen or target it fills
    std::vector<Layer> layers;          // that it sees; none listed: all
    CameraClear clear = CameraClear::COLOR;
    Color background{0, 0, 0, 1};
    Ref<RenderTexture> target;          // none: the screen

    /// The first one switched on whose object has the tag "MainCamera", else the first that draws on the screen.
    static Camera* Main();
    /// Those switched on, in the order in which they draw.
    static const std::vector<Camera*>& All();       // until the next call

    // ---- pixels from the lower left corner of the screen or target
    Rect PixelRect() const;
    float PixelHeight() const { return PixelRect().height; }
    float Aspect() const;               // width by height
    /// z becomes the distance in front of the camera.
    Vec3 WorldToScreen(Vec3 point) const;
    /// z is the distance in front of the camera.
    Vec3 ScreenToWorld(Vec3 pixel) const;
    // ---- 0..1 over the viewport
    Vec3 ViewportToWorld(Vec3 point) const;

    /// What it sees, in the world; as deep as it sees.
    Bounds View() const;

private:
    std::uint32_t serial;               // in the order of creation
};

} // namespace engine
