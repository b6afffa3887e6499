#pragma once

#include "engine/object/Enum.h"
#include "engine/object/SceneObject.h"

#include <optional>
#include <vector>

namespace engine {

class Canvas;
class CanvasGroup;
class Graphic;
class GraphicEffect;
class Mask;

/// Where a rectangle hangs in its parent: at a point, along an edge, or everywhere. Content sets anchors and pivot with
/// one of these; a pivot that it names itself stays.
ENUM(Anchors, Own,
     UpperLeft, UpperCenter, UpperRight, MiddleLeft, MiddleCenter, MiddleRight, LowerLeft, LowerCenter, LowerRight,
     TopEdge, BottomEdge, LeftEdge, RightEdge, Everywhere)

/// The place and size of a widget. Every value is independent of the others: to change one leaves the rest as it was
/// written, and the widget moves. All is worked out when it is asked for, below switched-off parents too.
///
///     at: [0, 40]                                     # the anchored position
///     components:
///       - RectTransform: {anchors: LowerCenter, sizeDelta: [300, 90]}
class RectTransform final : public Component, public Placement {
public:
    static constexpr bool isSingle = true;

    /// That of the object, added when it has none yet.
    static RectTransform& Of(SceneObject& object);
    /// Null when the object has none.
    static RectTransform* Find(const SceneObject& object) { return static_cast<RectTransform*>(object.GetPlacement()); }

    /// 0..1 of the parent's rectangle, from its lower left corner.
    Vec2 AnchorMin() const { return anchorMin; }
    Vec2 AnchorMax() const { return anchorMax; }
    void SetAnchorMin(Vec2 anchor) { Set(anchorMin, anchor); }
    void SetAnchorMax(Vec2 anchor) { Set(anchorMax, anchor); }
    void SetAnchors(Anchors preset);

    /// 0..1 of the rectangle itself: the point that is placed, turned about and scaled from.
    Vec2 Pivot() const { return pivot; }
    void SetPivot(Vec2 newPivot) { Set(pivot, newPivot); }

    /// From the anchors to the pivot. It and SceneObject's local position are two views of one thing.
    Vec2 AnchoredPosition() const { return Vec2(anchoredPosition); }
    void SetAnchoredPosition(Vec2 position) { Set(anchoredPosition, Vec3(position, anchoredPosition.z)); }
    Vec3 AnchoredPosition3D() const { return anchoredPosition; }
    void SetAnchoredPosition3D(Vec3 position) { Set(anchoredPosition, position); }

    /// How much larger it is than what its anchors span.
    Vec2 SizeDelta() const { return sizeDelta; }
    void SetSizeDelta(Vec2 delta) { Set(sizeDelta, delta); }

    Vec2 Size() const;
    float Width() const { return Size().x; }
    float Height() const { return Size().y; }
    /// Changes its size delta, so that it gets this size with the anchors it has.
    void SetSize(Vec2 size) { SetSizeDelta(sizeDelta + size - Size()); }
    void SetWidth(float width) { SetSize({width, Height()}); }
    void SetHeight(float height) { SetSize({Width(), height}); }

    /// In its own coordinates, around the pivot.
    Rect Area() const;
    /// The smallest upright rectangle in the world around it.
    Rect WorldArea() const;

    RectTransform* Parent() const;
    /// The nearest one above, itself included; null outside of every canvas.
    engine::Canvas* Canvas() const;

    /// A point of the screen, in pixels, in its own coordinates. None when it lies edge-on or has no size.
    std::optional<Vec2> ScreenToLocal(Vec2 pixel) const;
    /// The same for a point of the world, looked at along z.
    std::optional<Vec2> WorldToLocal(Vec2 point) const;
    bool ContainsPixel(Vec2 pixel) const;

    /// What else the object has, so that a canvas walks quickly over its widgets. They enter themselves.
    struct Widgets {
        std::vector<Ref<Graphic>> graphics;
        std::vector<Ref<GraphicEffect>> effects;
        Ref<engine::Canvas> canvas;
        Ref<CanvasGroup> group;
        Ref<Mask> mask;
    } widgets;

    // ---- Placement
    Vec3 LocalPosition() const override;
    void SetLocalPosition(Vec3 position) override;

    void OnAttached();
    void OnAfterDeserialize();
    void OnTeardown() override;

private:
    struct Content;

    template<class T>
    void Set(T& value, T newValue) {
        if (value == newValue) return;
        value = newValue;
        object->MarkMoved();
    }
    // From the parent's pivot to the point between the anchors that the pivot keeps to.
    Vec2 AnchorPoint() const;

    Vec2 anchorMin{0.5f}, anchorMax{0.5f};
    Vec2 pivot{0.5f};
    Vec3 anchoredPosition;
    Vec2 sizeDelta{100};
    Anchors anchors = Anchors::Own;     // only while content is read

};

} // namespace engine
