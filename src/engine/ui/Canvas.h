#pragma once

#include "engine/draw/Renderer.h"

namespace engine {

class Camera;
class RectTransform;

ENUM(CanvasMode,
     Overlay,       // on the finished picture; positions in the world are pixels of the screen
     ByCamera)      // fills the view of a camera, and lies among what the camera sees

/// The root of an interface. It draws the widgets below it in the order of the hierarchy, with nothing else in between. A canvas
/// below another one is drawn among the widgets of that one, unless `sortsItself` is set.
class Canvas final : public Renderer {
public:
    Canvas();

    CanvasMode mode = CanvasMode::Overlay;
    Ref<Camera> camera;                 // null: the main camera
    float distance = 10;                // in front of the camera
    Vec2 referenceResolution{0};        // size of the screen that it was made for; 0: a unit is a pixel
    // On displays of another shape, 0 keeps the canvas as wide as referenceResolution, and 1 as high. Values in between are a
    // compromise.
    float match = 0.5f;
    bool sortsItself = false;           // below another canvas: drawn by its own sortingOrder

    /// Pixels that a unit covers.
    float ScaleFactor() const;
    /// Returns the size of its screen or camera view in pixels.
    Vec2 PixelSize() const;
    /// Returns the outermost canvas around this one, or itself. Its mode, camera and scale count for all canvases in it.
    const Canvas& Root() const;
    bool IsRoot() const { return &Root() == this; }
    /// Returns null for an overlay.
    Camera* ViewingCamera() const;

    /// Convert between pixels of the screen and points in the plane of the canvas.
    Vec2 ScreenToWorld(Vec2 pixel) const;
    Vec2 WorldToScreen(Vec2 point) const;

    /// Moves a point of a widget to the nearest corner of a pixel, so that letters stay sharp. If the widget is turned or scaled,
    /// the point stays.
    Vec2 SnapToPixel(const SceneObject& widget, Vec2 localPoint) const;

    Bounds GetBounds() const override;

    /// Fits all canvases to their screen or camera.
    static void FitAll();
    /// Fits all canvases, runs the layouts that have changed, and tells the glyph atlas that a new frame begins. Called once a
    /// frame, before drawing.
    static void UpdateAll();
    /// Returns the active canvases that are not drawn as part of another one, the top-most last.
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
    // The values that `scale` was computed from. The result is kept, because every text asks for it.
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
