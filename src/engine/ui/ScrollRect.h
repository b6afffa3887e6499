#pragma once

#include "engine/object/Component.h"
#include "engine/ui/PointerEvent.h"

#include <optional>

namespace engine {

class RectTransform;

/// Scrolls content that is larger than its window, by dragging, wheel or code. When a finger lets go, the content glides on.
class ScrollRect : public Component, public PointerHandler {
public:
    Ref<RectTransform> content;
    Ref<RectTransform> viewport;        // the window; null: the rectangle of this object
    bool horizontal = false;
    bool vertical = true;
    float wheelStep = 60;               // canvas units a notch
    float inertia = 0.05f;              // how much of its speed gliding content keeps after a second, 0..1

    /// 0..1; 1 is the top. Also 1 if there is nothing to scroll.
    float VerticalPosition() const { return Position(1); }
    void SetVerticalPosition(float position) { SetPosition(1, position); }
    /// 0..1; 0 is the left end.
    float HorizontalPosition() const { return Position(0); }
    void StopMovement() { velocity = Vec2(0); }

    bool Handles(PointerEventKind kind) const override;
    void OnPointer(const PointerEvent& event) override;
    void LateTick() override;

private:
    const RectTransform& Window() const;
    Rect ContentArea() const;
    float Position(int axis) const;
    void SetPosition(int axis, float position);
    /// Moves the content, but not beyond its ends. Returns false if it has not moved.
    bool MoveBy(Vec2 distance);
    void Glide();

    std::optional<int> holder;          // the pointer that drags it
    Vec2 velocity;                      // canvas units a second
    Vec2 dragged;                       // how far the content was dragged in this frame
};

} // namespace engine
