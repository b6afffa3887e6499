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

/// Where a rectangle is anchored in its parent: at a point, along an edge, or at all edges. In content, one of these also sets
/// the pivot, unless content gives a pivot outside of the middle. Own means that the anchors are given as numbers.
ENUM(Anchors, Own,
     UpperLeft, UpperCenter, UpperRight, MiddleLeft, MiddleCenter, MiddleRight, LowerLeft, LowerCenter, LowerRight,
     TopEdge, BottomEdge, LeftEdge, RightEdge, Everywhere)

/// The place and size of a widget. Setting one value leaves the others as they are, so the widget may move. Place and size are
/// computed when they are asked for, below inactive parents too.
///
///     at: [0, 40]                                     # the anchored position
///     components:
///       - RectTransform: {anchors: LowerCenter, sizeDelta: [300, 90]}
class RectTransform final : public Component, public Placement {
public:
    static constexpr bool isSingle = true;

    /// Returns the object's RectTransform, and adds one if it has none.
    static RectTransform& Of(SceneObject& object);
    /// Null when the object has none.
    static RectTransform* Find(const SceneObject& object) { return static_cast<RectTransform*>(object.GetPlacement()); }

    /// 0..1 of the parent's rectangle, from its lower left corner.
    Vec2 AnchorMin() const { return anchorMin; }
    Vec2 AnchorMax() const { return anchorMax; }
    void SetAnchorMin(Vec2 anchor) { Set(anchorMin, anchor); }
    void SetAnchorMax(Vec2 anchor) { Set(anchorMax, anchor); }
    void SetAnchors(Anchors preset);

    /// The point that is placed, and about which the rectangle is turned and scaled: 0..1 of the rectangle itself.
    Vec2 Pivot() const { return pivot; }
    void SetPivot(Vec2 newPivot) { Set(pivot, newPivot); }

    /// The distance from the anchors to the pivot. It always changes together with SceneObject's local position.
    Vec2 AnchoredPosition() const { return Vec2(anchoredPosition); }
    void SetAnchoredPosition(Vec2 position) { Set(anchoredPosition, Vec3(position, anchoredPosition.z)); }
    Vec3 AnchoredPosition3D() const { return anchoredPosition; }
    void SetAnchoredPosition3D(Vec3 position) { Set(anchoredPosition, position); }

    /// How much larger the rectangle is than the area between its anchors.
    Vec2 SizeDelta() const { return sizeDelta; }
    void SetSizeDelta(Vec2 delta) { Set(sizeDelta, delta); }

    Vec2 Size() const;
    float Width() const { return Size().x; }
    float Height() const { return Size().y; }
    /// Sets the size by changing sizeDelta; the anchors stay.
    void SetSize(Vec2 size) { SetSizeDelta(sizeDelta + size - Size()); }
    void SetWidth(float width) { SetSize({width, Height()}); }
    void SetHeight(float height) { SetSize({Width(), height}); }

    /// Returns the rectangle in its own coordinates, where the pivot is at 0, 0.
    Rect Area() const;
    /// The smallest upright rectangle in the world around it.
    Rect WorldArea() const;

    RectTransform* Parent() const;
    /// Returns the canvas on this object or the nearest parent; null if there is none.
    engine::Canvas* Canvas() const;

    /// Converts a pixel of the screen to the rectangle's coordinates. None if the rectangle is seen edge-on or has a scale of 0.
    std::optional<Vec2> ScreenToLocal(Vec2 pixel) const;
    /// Does the same for a point of the world, looked at along z.
    std::optional<Vec2> WorldToLocal(Vec2 point) const;
    bool ContainsPixel(Vec2 pixel) const;

    /// The other UI components of the object. They add themselves here, so that a canvas finds them quickly.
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
    // Returns the point from which the anchored position is measured, relative to the parent's pivot.
    Vec2 AnchorPoint() const;

    Vec2 anchorMin{0.5f}, anchorMax{0.5f};
    Vec2 pivot{0.5f};
    Vec3 anchoredPosition;
    Vec2 sizeDelta{100};
    Anchors anchors = Anchors::Own;     // only while content is read

};

} // namespace engine
