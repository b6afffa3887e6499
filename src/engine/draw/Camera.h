#pragma once

#include "engine/base/Bounds.h"
#include "engine/draw/Layers.h"
#include "engine/draw/Texture.h"
#include "engine/object/Component.h"

#include <vector>

namespace engine {

ENUM(CameraClear, COLOR, NOTHING)

/// Shows the objects of its layers, looking along z, without perspective. It converts points between world and screen without a
/// display, too.
class Camera final : public Component {
public:
    Camera();

    float size = 5;                     // units from the middle of the view to its upper edge
    float nearClip = 0.3f;              // nearest distance that it sees, in units
    float farClip = 500;                // farthest distance that it sees, in units
    int order = 0;                      // cameras with a higher number draw later, over the others
    Rect viewport{0, 0, 1, 1};          // the part of the screen or target that it fills, 0..1
    std::vector<Layer> layers;          // the layers that it sees; empty: all
    CameraClear clear = CameraClear::COLOR;
    Color background{0, 0, 0, 1};
    Ref<RenderTexture> target;          // null: the screen

    /// Returns the camera whose object has the tag "MainCamera", else the one that draws on the screen before all others.
    /// Disabled and inactive cameras do not count.
    static Camera* Main();
    /// Returns all enabled and active cameras, in the order in which they draw. The list is valid until the next call.
    static const std::vector<Camera*>& All();

    // ---- pixels from the lower left corner of the screen or target
    Rect PixelRect() const;
    float PixelHeight() const { return PixelRect().height; }
    float Aspect() const;               // width / height
    /// z becomes the distance in front of the camera.
    Vec3 WorldToScreen(Vec3 point) const;
    /// z is the distance in front of the camera.
    Vec3 ScreenToWorld(Vec3 pixel) const;
    /// x and y run from 0 to 1 across the viewport; z is the distance in front of the camera.
    Vec3 ViewportToWorld(Vec3 point) const;

    /// The box in the world that it sees, from `nearClip` to `farClip`.
    Bounds View() const;

private:
    std::uint32_t serial;               // higher for newer cameras; of two with the same `order`, the newer one draws later
};

} // namespace engine
