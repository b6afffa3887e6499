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

/// What a rectangle is anchored to in its parent: a point, an edge, or all edges. In a scene or template, this also moves the
/// pivot to the same point or edge, unless the pivot is set to something other than the middle. Own means that the anchors are
/// given as numbers.
ENUM(Anchors, Own,
     UpperLeft, UpperCenter, UpperRight, MiddleLeft, MiddleCenter, MiddleRight, LowerLeft, LowerCenter, LowerRight,
     TopEdge, BottomEdge, LeftEdge, RightEdge, Everywhere)

/// The position and size of a widget. They follow from its anchors, pivot, anchored position and size delta. Setting one of these
/// does not adapt the others, so the widget may move or change its size. In a scene or template:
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

    /// The lower left and upper right corner of the area in the parent that this rectangle follows when the parent moves or
    /// changes its size. 0, 0 is the parent's lower left corner, and 1, 1 its upper right one.
    Vec2 AnchorMin() const { return anchorMin; }
    Vec2 AnchorMax() const { return anchorMax; }
    void SetAnchorMin(Vec2 anchor) { Set(anchorMin, anchor); }
    void SetAnchorMax(Vec2 anchor) { Set(anchorMax, anchor); }
    void SetAnchors(Anchors preset);

    /// The point of the rectangle that is at its position, and about which it is turned and scaled. 0, 0 is its lower left
    /// corner, and 1, 1 its upper right one.
    Vec2 Pivot() const { return pivot; }
    void SetPivot(Vec2 newPivot) { Set(pivot, newPivot); }

    /// The distance from the anchors to the pivot. If the anchors span an area, it is measured from the point that lies in this
    /// area as the pivot lies in the rectangle. SceneObject's local position is the same place, measured from the parent's pivot,
    /// so setting one of them changes the other, too.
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
    /// Returns the smallest rectangle along the world's x and y axes that encloses this one.
    Rect WorldArea() const;

    RectTransform* Parent() const;
    /// Returns the canvas on this object or the nearest parent; null if there is none.
    engine::Canvas* Canvas() const;

    /// Converts a pixel of the screen to the rectangle's coordinates. None if the rectangle is seen edge-on or has a scale of 0.
    std::optional<Vec2> ScreenToLocal(Vec2 pixel) const;
    /// Does the same for a point in world coordinates. Depth (z) does not matter.
    std::optional<Vec2> WorldToLocal(Vec2 point) const;
    bool ContainsPixel(Vec2 pixel) const;

    /// Those components of the object that a canvas needs for drawing. They add themselves here, so that it finds them quickly.
    struct Widgets {
        std::vector<Ref<Graphic>> graphics;
        std::vector<Ref<GraphicEffect>> effects;
        Ref<engine::Canvas> canvas;
        Ref<CanvasGroup> group;
        Ref<Mask> mask;
    } widgets;

    // ---- functions of Placement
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
    Anchors anchors = Anchors::Own;     // from a scene or template; becomes anchorMin and anchorMax once that is loaded

};

} // namespace engine
