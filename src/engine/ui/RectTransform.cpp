/*
 * Works out where a rectangle lies and how large it is from its parent's rectangle, anew at every
 * question, so no result is stored that could become stale. Size climbs through the parents until
 * it meets fixed anchors or the topmost rectangle; AnchorPoint builds on it, and LocalPosition
 * adds the anchored position. OnAttached makes this component the object's placement, through
 * which Find then reaches it. Questions about the world or the screen go through the object's
 * matrix and the canvas.
 */
#include "engine/ui/RectTransform.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/GraphicEffects.h"
#include "engine/ui/Mask.h"
#include "engine/ui/PrivateFields.h"

namespace engine {

FIELDS(RectTransform, Component)
PRIVATE_FIELDS(RectTransform, anchors, anchorMin, anchorMax, pivot, anchoredPosition, sizeDelta)

namespace {

struct Preset {
    Vec2 min, max, pivot;
};

Preset PresetOf(Anchors anchors) {
    switch (anchors) {
        case Anchors::TopEdge: return {{0, 1}, {1, 1}, {0.5f, 1}};
        case Anchors::BottomEdge: return {{0, 0}, {1, 0}, {0.5f, 0}};
        case Anchors::LeftEdge: return {{0, 0}, {0, 1}, {0, 0.5f}};
        case Anchors::RightEdge: return {{1, 0}, {1, 1}, {1, 0.5f}};
        case Anchors::Everywhere: return {{0, 0}, {1, 1}, {0.5f, 0.5f}};
        default: {
            // LowerCenter, for example, is place 7: column 1 and row 2, which gives the point 0.5,
            // 0. This relies on the nine points standing together in the enum, in this order.
            const int place = int(anchors) - int(Anchors::UpperLeft);       // 0 to 8: three points a row, from the upper left
            const Vec2 point(float(place % 3) / 2, 1 - float(place / 3) / 2);
            return {point, point, point};
        }
    }
}

} // namespace

RectTransform& RectTransform::Of(SceneObject& object) {
    RectTransform* found = Find(object);
    return found ? *found : *object.Add<RectTransform>();
}

void RectTransform::OnAttached() {
    // Must be read before SetPlacement, because from then on the object's position comes from this
    // component. With the default anchors and a parent whose pivot is in the middle, AnchorPoint
    // is 0, so the object stays where it was.
    anchoredPosition = object->LocalPosition();
    object->SetPlacement(this);
}

void RectTransform::OnAfterDeserialize() {
    if (anchors != Anchors::Own) {
        const Preset preset = PresetOf(anchors);
        anchorMin = preset.min;
        anchorMax = preset.max;
        if (pivot == Vec2(0.5f)) pivot = preset.pivot;
        // The preset is used up here, so that a later call does not overwrite anchors that code
        // has set since.
        anchors = Anchors::Own;
    }
    if (object) object->MarkMoved();
}

void RectTransform::OnTeardown() { object->SetPlacement(nullptr); }

// Unlike a preset in a scene or template, this leaves the pivot alone.
void RectTransform::SetAnchors(Anchors preset) {
    if (preset == Anchors::Own) return;
    SetAnchorMin(PresetOf(preset).min);
    SetAnchorMax(PresetOf(preset).max);
}

RectTransform* RectTransform::Parent() const { return object->Parent() ? Find(*object->Parent()) : nullptr; }

// If the parent is 400 wide, anchors from 0 to 1 and a sizeDelta of -20 give a width of 380.
// Without a parent rectangle, a root canvas fills its pixels, and its own sizeDelta is ignored.
Vec2 RectTransform::Size() const {
    if (const RectTransform* parent = Parent())
        return anchorMin == anchorMax ? sizeDelta : parent->Size() * (anchorMax - anchorMin) + sizeDelta;
    if (const engine::Canvas* canvas = widgets.canvas.Get(); canvas && canvas->IsRoot()) return canvas->PixelSize() / canvas->ScaleFactor();
    return sizeDelta;
}

Rect RectTransform::Area() const {
    const Vec2 size = Size(), corner = -pivot * size;
    return {corner.x, corner.y, size.x, size.y};
}

Rect RectTransform::WorldArea() const {
    const Rect area = Area();
    const Mat4& matrix = object->Matrix();
    const Vec2 middle = Vec2(object->ToWorld(Vec3(area.Center(), 0)));
    // Adds up how far both edges reach along each world axis. A square of 100 that is turned by 45
    // degrees gets 70.7 as each half, so it is enclosed by a square of about 141.
    const Vec2 half = (glm::abs(Vec2(matrix[0]) * area.width) + glm::abs(Vec2(matrix[1]) * area.height)) * 0.5f;
    return {middle.x - half.x, middle.y - half.y, half.x * 2, half.y * 2};
}

Canvas* RectTransform::Canvas() const {
    for (const SceneObject* at = object; at; at = at->Parent())
        if (const RectTransform* rect = Find(*at); rect && rect->widgets.canvas) return rect->widgets.canvas.Get();
    return nullptr;
}

std::optional<Vec2> RectTransform::ScreenToLocal(Vec2 pixel) const {
    const engine::Canvas* canvas = Canvas();
    return WorldToLocal(canvas ? canvas->ScreenToWorld(pixel) : pixel);
}

std::optional<Vec2> RectTransform::WorldToLocal(Vec2 point) const {
    const Mat4& matrix = object->Matrix();
    const Vec2 x(matrix[0]), y(matrix[1]), from = point - Vec2(matrix[3]);
    const float extent = x.x * y.y - x.y * y.x;
    // Seen edge-on, the rectangle has no area. Rounding may leave it a tiny one, so very small areas count as none.
    if (std::abs(extent) <= 1e-6f * std::max(glm::dot(x, x), glm::dot(y, y))) return std::nullopt;
    // Solves point = origin + a * x + b * y for a and b. At a scale of 2 without rotation, a point
    // 10 to the right of the origin gives (10 * 2) / 4 = 5.
    return Vec2(from.x * y.y - from.y * y.x, x.x * from.y - x.y * from.x) / extent;
}

bool RectTransform::ContainsPixel(Vec2 pixel) const {
    const std::optional<Vec2> point = ScreenToLocal(pixel);
    return point && Area().Contains(*point);
}

// ---- the local position, worked out from the anchors

Vec2 RectTransform::AnchorPoint() const {
    const RectTransform* parent = Parent();
    if (!parent) return Vec2(0);
    // With anchors from 0 to 1, a pivot of 0, and a parent 400 wide whose pivot is 0.5, this is (0
    // - 0.5) * 400 = -200, the parent's left edge.
    return (anchorMin + (anchorMax - anchorMin) * pivot - parent->pivot) * parent->Size();
}

Vec3 RectTransform::LocalPosition() const { return anchoredPosition + Vec3(AnchorPoint(), 0); }

void RectTransform::SetLocalPosition(Vec3 position) { anchoredPosition = position - Vec3(AnchorPoint(), 0); }

} // namespace engine
