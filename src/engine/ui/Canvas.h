#pragma once

#include "engine/draw/Renderer.h"

namespace engine {

class Camera;
class RectTransform;

ENUM(CanvasMode,
     Overlay,       // on the finished picture; positions in the world are pixels of the screen
     ByCamera)      // fills the view of a camera, and lies among what that sees

/// The root of an interface: the widgets below it are drawn in the order of the hierarchy, as one renderer. A canvas
/// below another one is drawn in its place, unless it sorts itself.
class Canvas final : public Renderer {
public:
    Canvas();

    CanvasMode mode = CanvasMode::Overlay;
    Ref<Camera> camera;                 // none: the main one
    float distance = 10;                // in front of the camera
    Vec2 referenceResolution{0};        // size of the screen that it was made for; 0: a unit is a pixel
    float match = 0.5f;                 // on other screens it keeps that width (0), that height (1), or between
    bool sortsItself = false;

    /// Pixels that a unit covers.
    float ScaleFactor() const;
    /// Of what it covers, in pixels.
    Vec2 PixelSize() const;
    /// The one that sets the scale.
    const Canvas& Root() const;
    bool IsRoot() const { return &Root() == this; }
    Camera* ViewingCamera() const;

    /// Points of the screen and of the plane it lies in.
    Vec2 ScreenToWorld(Vec2 pixel) const;
    Vec2 WorldToScreen(Vec2 point) const;

    /// The same point of a widget moved to where pixels meet, when it is neither turned nor scaled: letters stay sharp.
    Vec2 SnapToPixel(const SceneObject& widget, Vec2 localPoint) const;

    Bounds GetBounds() const override;

    /// Canvases follow their screen or camera.
    static void FitAll();
    /// The step of the frame before drawing: sizes, layouts, letters.
    static void UpdateAll();
    /// Those that draw themselves, the top-most last.
    static std::vector<const Canvas*> InOrder();

    void OnAttached();
    void OnAfterDeserialize() { Fit(); }

protected:
    void Paint(Painter& painter) const override;
    bool IsOverlay() const override;
    bool HasPicture() const override;

private:
    void Fit();
    RectTransform& Rectangle() const;

    std::uint32_t serial;               // in the order of creation
    // The scale is asked for by every text.
    struct Scaling {
        Vec2 pixels, resolution;
        float match = 0;
        bool operator==(const Scaling&) const = default;
    };
    Vec2 fittedSize;                    // pixels
    mutable Scaling scaledFor;
    mutable float scale = 1;
};

} // namespace engine
