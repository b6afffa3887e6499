#pragma once

#include "engine/object/Component.h"
#include "engine/ui/PointerEvent.h"

namespace engine {

class RectTransform;
class Slider;

/// Moves a content that is larger than its window, by dragging, wheel or code. It glides on when let go.
class ScrollRect : public Component, public PointerHandler {
public:
    Ref<RectTransform> content;
    Ref<RectTransform> viewport;        // none: its own rectangle
    bool horizontal = false;
    bool vertical = true;
    float wheelStep = 60;               // canvas units a notch
    float inertia = 0.1f;               // how much of the speed is left after a second

    /// 0..1; 1 is the top, and where nothing is to be scrolled.
    float VerticalPosition() const;
    void SetVerticalPosition(float position);
    /// 0..1; 0 is the left end.
    float HorizontalPosition() const;
    void SetHorizontalPosition(float position);
    void StopMovement() { velocity = Vec2(0); }

    bool Handles(PointerEventKind kind) const override;
    void OnPointer(const PointerEvent& event) override;
    void LateTick() override;

private:
    // How far the content's lower left corner may go, from its place at the lower left of the window.
    struct Range {
        Vec2 place, lowest;             // both at most 0
    };
    Range FindRange() const;
    void MoveBy(Vec2 distance);
    const RectTransform& Window() const;

    Vec2 velocity;                      // canvas units a second
    Vec2 dragged;                       // in this frame
    bool isHeld = false;
};

} // namespace engine
