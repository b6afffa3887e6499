/*
 * Scrolls by changing the content's anchored position. Drag and wheel events both go through
 * MoveBy, which moves the content freely and then has SetPosition push it back within its ends.
 * Drags also add up in a distance that Glide, called once a frame by LateTick, turns into a
 * velocity while the pointer is held. After release, Glide moves the content on with this velocity
 * until it is slow or meets an end.
 */
#include "engine/ui/ScrollRect.h"

#include "engine/object/Fields.h"
#include "engine/object/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/RectTransform.h"

namespace engine {

FIELDS(ScrollRect, Component, content, viewport, horizontal, vertical, wheelStep, inertia)

const RectTransform& ScrollRect::Window() const { return viewport ? *viewport : RectTransform::Of(*object); }

// Returns the content's rectangle in the window's coordinates.
Rect ScrollRect::ContentArea() const {
    const Rect area = content->Area();
    const SceneObject &inner = *content->object, &outer = *Window().object;
    const Vec2 low = Vec2(outer.ToLocal(inner.ToWorld(Vec3(area.Min(), 0))));
    const Vec2 high = Vec2(outer.ToLocal(inner.ToWorld(Vec3(area.Max(), 0))));
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

// If the window reaches from 0 to 400 and the content is 1000 high, 600 are hidden. Content whose
// lower edge is at -150 is then at 150 / 600 = 0.25; at -600 it shows its top, which is 1.
float ScrollRect::Position(int axis) const {
    const float top = axis == 1 ? 1.0f : 0.0f;
    if (!content) return top;
    const Rect window = Window().Area(), inside = ContentArea();
    const float hidden = inside.Size()[axis] - window.Size()[axis];
    return hidden > 0.01f ? Clamp01((window.Min()[axis] - inside.Min()[axis]) / hidden) : top;
}

void ScrollRect::SetPosition(int axis, float position) {
    if (!content) return;
    const Rect window = Window().Area(), inside = ContentArea();
    const float hidden = std::max(inside.Size()[axis] - window.Size()[axis], 0.0f);
    Vec2 way;
    // Content that is smaller than the window stays at the window's left or upper edge.
    if (hidden > 0) way[axis] = window.Min()[axis] - hidden * Clamp01(position) - inside.Min()[axis];
    else way[axis] = axis == 1 ? window.Max().y - inside.Max().y : window.x - inside.x;
    if (way != Vec2(0)) content->SetAnchoredPosition(content->AnchoredPosition() + way);
}

// Needs content, which the callers check. Position limits its result to 0..1, so setting the same
// position again changes nothing within the ends and takes back whatever went beyond them.
bool ScrollRect::MoveBy(Vec2 distance) {
    const Vec2 before = content->AnchoredPosition();
    content->SetAnchoredPosition(before + distance * Vec2(horizontal, vertical));
    if (horizontal) SetPosition(0, Position(0));
    if (vertical) SetPosition(1, Position(1));
    return content->AnchoredPosition() != before;
}

bool ScrollRect::Handles(PointerEventKind kind) const {
    // Down is taken only while the content has speed; otherwise the press goes on to a parent that
    // handles it.
    return kind == PointerEventKind::Drag || kind == PointerEventKind::Scroll || (kind == PointerEventKind::Down && velocity != Vec2(0));
}

void ScrollRect::OnPointer(const PointerEvent& event) {
    if (!content) return;
    if (event.kind == PointerEventKind::Down) return StopMovement();
    if (event.kind == PointerEventKind::Scroll) {
        // One notch up moves the content down by wheelStep, which shows what lies above. Content
        // that only scrolls sideways moves to the right instead.
        const float way = -event.wheel * wheelStep;
        MoveBy(vertical ? Vec2(0, way) : Vec2(-way, 0));
        return;
    }
    // Converts both points rather than the movement, so that the content follows the finger at any
    // scale or rotation of the window.
    const std::optional<Vec2> now = Window().ScreenToLocal(event.position), before = Window().ScreenToLocal(event.position - event.movement);
    if (!now || !before) return;
    holder = event.pointerId;
    dragged += *now - *before;
    MoveBy(*now - *before);
}

void ScrollRect::LateTick() {
    if (!content) return;
    // Comes first, so that the line below sees this frame's holder and velocity.
    Glide();
    // While the content glides, a touch only stops it and presses nothing in it.
    content->object->GetOrAdd<CanvasGroup>()->blocksRays = holder || velocity == Vec2(0);
}

void ScrollRect::Glide() {
    constexpr float slowest = 60;       // canvas units a second; slower content seems to rest, so it stops
    const float step = Time::unscaledDeltaTime;
    // Without this, the division by step below would spoil the velocity.
    if (step == 0) return;
    if (holder && Pointer::IsPressing(*holder)) {
        // Averages the speed over several frames, because a finger often twitches just before it is lifted.
        velocity = Lerp(velocity, dragged / step, 0.4f);
        dragged = Vec2(0);
        return;
    }
    holder.reset();
    dragged = Vec2(0);
    if (velocity == Vec2(0)) return;
    // The power makes the slowdown independent of the frame rate. With an inertia of 0.05 and 60
    // frames a second, about 95% of the speed is left after each frame.
    velocity *= std::pow(std::max(inertia, 0.0f), step);
    if (!MoveBy(velocity * step) || glm::length(velocity) < slowest) velocity = Vec2(0);
}

} // namespace engine
