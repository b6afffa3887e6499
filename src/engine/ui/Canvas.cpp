/*
 * Sizes, places, orders and paints canvases. Mode, camera and scale are read from the outermost
 * canvas, found by Root, so nested ones follow it. Fit turns the pixel size and scale factor into
 * a position and scale in the world, UpdateAll does this before layouts run, and InOrder then
 * lists the canvases that are painted by themselves, from back to front.
 */
#include "engine/ui/Canvas.h"

#include "engine/draw/Camera.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Screen.h"
#include "engine/object/Fields.h"
#include "engine/object/SceneObject.h"
#include "engine/text/GlyphAtlas.h"
#include "engine/ui/CanvasWalk.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Letters.h"
#include "engine/ui/RectTransform.h"

#include <tuple>

namespace engine {

FIELDS(Canvas, Renderer, mode, camera, distance, referenceResolution, match, sortsItself)

namespace {

// Paints the graphics of a canvas, each clipped by the masks among its parents.
class CanvasPainting final : public CanvasWalk {
public:
    CanvasPainting(Painter& painter, const Canvas& canvas)
        : painter(painter), root(canvas.Root()), whole(RectTransform::Of(*root.object).WorldArea()) {}

private:
    void See(Graphic& graphic, const RectTransform&, const CanvasGroup::State& state, const Rect& view) override {
        if (state.alpha <= 0 || view.width <= 0 || view.height <= 0) return;
        // The painter hears of a clip when it differs from the one before; a view of the whole
        // root area is passed as null, meaning no clip.
        if (!(view == clip)) {
            clip = view;
            painter.SetClip(view == whole ? nullptr : &view);
        }
        graphic.Paint(painter, root, state.alpha, view);
    }

    Painter& painter;
    const Canvas& root;
    const Rect whole;
    Rect clip = whole;
};

} // namespace

Canvas::Canvas() {
    // Counts from 1 through all canvases; InOrder uses the serial to settle ties.
    static std::uint32_t made = 0;
    serial = ++made;
}

void Canvas::OnAttached() {
    // Root finds a canvas through this entry when it climbs from the objects below.
    Rectangle().widgets.canvas = this;
    Fit();
}

RectTransform& Canvas::Rectangle() const { return RectTransform::Of(*object); }

const Canvas& Canvas::Root() const {
    const Canvas* root = this;
    // The climb goes on to the top, past parents without a rectangle or canvas, so the last canvas
    // found is the outermost.
    for (const SceneObject* at = object->Parent(); at; at = at->Parent())
        if (const RectTransform* rectangle = RectTransform::Find(*at); rectangle && rectangle->widgets.canvas)
            root = rectangle->widgets.canvas.Get();
    return *root;
}

Camera* Canvas::ViewingCamera() const {
    const Canvas& root = Root();
    if (root.mode == CanvasMode::Overlay) return nullptr;
    return root.camera ? root.camera.Get() : Camera::Main();
}

// ---- size

Vec2 Canvas::PixelSize() const {
    const Camera* viewing = ViewingCamera();
    const Vec2 size = viewing ? viewing->PixelRect().Size() : Vec2(Screen::width, Screen::height);
    // At least one pixel each way, so that an empty screen or view does not bring the scale to
    // zero.
    return glm::max(size, Vec2(1));
}

float Canvas::ScaleFactor() const {
    const Canvas& root = Root();
    const Vec2 wanted = root.referenceResolution;
    if (wanted.x <= 0 || wanted.y <= 0) return 1;
    const Scaling scaling{root.PixelSize(), wanted, root.match};
    // The result is stored in the root, where its nested canvases share it, and computed anew when
    // pixels, resolution or match differ.
    if (!(root.scaledFor == scaling)) {
        const Vec2 scales = scaling.pixels / wanted;
        // A weighted geometric mean. With scales of 2 across and 1 upwards, a match of 0 gives 2,
        // a match of 1 gives 1, and 0.5 gives about 1.41.
        root.scale = std::pow(scales.x, 1 - Clamp01(root.match)) * std::pow(scales.y, Clamp01(root.match));
        root.scaledFor = scaling;
    }
    return root.scale;
}

void Canvas::Fit() {
    // Nested canvases are left alone, as their root's transform already carries them.
    if (!IsRoot()) return;
    // The position set below is that of the pivot, so it lies this many pixels from the lower left
    // corner of the screen or view.
    const Vec2 pivot = Rectangle().Pivot() * PixelSize();
    Vec3 position(pivot, 0);
    float unit = ScaleFactor();
    if (const Camera* viewing = ViewingCamera()) {
        const Rect area = viewing->PixelRect();
        position = viewing->ScreenToWorld(Vec3(area.Min() + pivot, distance));
        // The view is twice the camera's size high, so this is the world length of a pixel: size 5
        // at 1000 pixels makes 0.01, and a scale factor of 2 then gives 0.02 a unit.
        unit *= 2 * viewing->size / std::max(area.height, 1.0f);
        if (object->Rotation() != viewing->object->Rotation()) object->SetRotation(viewing->object->Rotation());
    }
    if (object->LocalScale() != Vec3(unit)) object->SetLocalScale(unit);
    if (object->Position() != position) object->SetPosition(position);
    // Anchored widgets move when the canvas covers more or fewer pixels than before.
    if (fittedSize != PixelSize()) object->MarkMoved();
    fittedSize = PixelSize();
}

void Canvas::FitAll() {
    for (Component* component : ClassInfo::Of<Canvas>().instances) static_cast<Canvas*>(component)->Fit();
}

void Canvas::UpdateAll() {
    FitAll();
    Layout::UpdateAll();
    Letters::Atlas().StartFrame();
}

// ---- points

Vec2 Canvas::ScreenToWorld(Vec2 pixel) const {
    const Camera* viewing = ViewingCamera();
    // In an overlay, world positions are pixels already, so the point passes through unchanged.
    return viewing ? Vec2(viewing->ScreenToWorld(Vec3(pixel, Root().distance))) : pixel;
}

Vec2 Canvas::WorldToScreen(Vec2 point) const {
    const Camera* viewing = ViewingCamera();
    return viewing ? Vec2(viewing->WorldToScreen(Vec3(point, Root().object->Position().z))) : point;
}

Vec2 Canvas::SnapToPixel(const SceneObject& widget, Vec2 localPoint) const {
    const Canvas& root = Root();
    const Mat4 &matrix = widget.Matrix(), &own = root.object->Matrix();
    const float unit = own[0].x;
    // Off-axis entries mean that the widget is turned or skewed. `unit` is the world length of a
    // canvas unit and a divisor below, so it must be positive.
    if (matrix[0].y != 0 || matrix[1].x != 0 || unit <= 0) return localPoint;
    // A widget scaled differently from its root would need another conversion than the one below.
    if (!NearlyEqual(matrix[0].x, unit) || !NearlyEqual(matrix[1].y, unit)) return localPoint;
    const float pixelsPerUnit = ScaleFactor();
    const Vec2 corner = Vec2(root.object->ToWorld(Vec3(root.Rectangle().Area().Min(), 0)));
    // Measured from the root's lower left corner, then taken from world lengths to canvas units
    // and on to pixels.
    const Vec2 pixel = (Vec2(widget.ToWorld(Vec3(localPoint, 0))) - corner) / unit * pixelsPerUnit;
    // Adds just the rounding difference, in units: pixel 10.3 at 2 pixels a unit moves the point
    // by -0.15.
    return localPoint + (glm::floor(pixel + 0.5f) - pixel) / pixelsPerUnit;
}

// ---- drawing

bool Canvas::IsOverlay() const { return !ViewingCamera(); }
// Other nested canvases are left out by InOrder, since they are drawn among the widgets of an
// outer one.
bool Canvas::HasPicture() const { return sortsItself || IsRoot(); }

Bounds Canvas::GetBounds() const {
    const Rect area = Root().Rectangle().WorldArea();
    // Flat, in the plane of the root, and covering the root's whole area even for a nested canvas.
    return Bounds(Vec3(area.Center(), Root().object->Position().z), Vec3(area.Size(), 0));
}

void Canvas::Paint(Painter& painter) const {
    CanvasPainting(painter, *this).Over(*this);
    // Follows the walk, so that it covers letters which graphics add to the atlas while they are
    // painted.
    Letters::Upload();
}

std::vector<const Canvas*> Canvas::InOrder() {
    using Place = std::tuple<bool, int, int, int, std::uint32_t>;
    std::vector<std::pair<Place, const Canvas*>> sorted;
    for (const Component* component : ClassInfo::Of<Canvas>().instances) {
        const Canvas* canvas = static_cast<const Canvas*>(component);
        if (!canvas->IsOn() || !canvas->HasPicture()) continue;
        const Camera* viewing = canvas->ViewingCamera();
        // Compared from left to right: overlays come after canvases with a camera, then the
        // camera's order, the sorting layer and the sorting order decide. On a tie the canvas made
        // later lies on top.
        sorted.push_back({{!viewing, viewing ? viewing->order : 0, SortingLayerNames::Rank(canvas->sortingLayer),
                           canvas->sortingOrder, canvas->serial}, canvas});
    }
    std::sort(sorted.begin(), sorted.end());
    std::vector<const Canvas*> canvases;
    for (const auto& [place, canvas] : sorted) canvases.push_back(canvas);
    return canvases;
}

} // namespace engine
