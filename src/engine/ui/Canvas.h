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
    /// What is seen through some camera at this place, in canvas units from the middle of the canvas.
    Vec2 WorldToCanvas(Vec3 point, const Camera& seenBy) const;

    Bounds GetBounds() const override;

    /// Canvases follow their screen and camera. Called before pointers are told apart and before drawing.
    static void FitAll();

    void OnAttached();
    void OnAfterDeserialize() { Fit(); }

protected:
    void Paint(Painter& painter) const override;
    bool IsOverlay() const override;
    bool HasPicture() const override;

private:
    void Fit();
};

} // namespace engine
