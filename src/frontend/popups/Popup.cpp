/*
 * Plays a popup's opening and closing as a timed blend between a closed and an open pose.
 * StartTransition picks the closed pose and runs the begin hook; Tick then moves the pose on, and
 * its last step settles the flags before the end hook and the event run. The popup counts as
 * active during both transitions, but is interactable only between them.
 */
#include "frontend/popups/Popup.h"

#include "core/time/VaskTime.h"
#include "engine/object/Fields.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectTransform.h"

namespace Vask {

FIELDS(Popup, Component)

void Popup::Initalize() {
    if (std::exchange(initialized, true)) return;
    SceneObject* root = object->FindInChildren("PopupRoot", engine::WithInactive);
    thisRectTransform = &engine::RectTransform::Of(root ? *root : *object);
    canvasGroup = object->GetOrAdd<engine::CanvasGroup>();
    InitializeSpecificPopup();
    Conceal();
}

void Popup::Conceal() const {
    canvasGroup->alpha = 0;
    canvasGroup->blocksRays = canvasGroup->interactable = false;
}

void Popup::ShowPopup(ShowType showType, float transitionDuration) {
    if (!initialized) Initalize();
    // Rays are blocked from the first moment, while interactable waits for the last step in Tick.
    canvasGroup->blocksRays = true;
    StartTransition(showType, transitionDuration, 1);
}

void Popup::HidePopup(ShowType showType, float transitionDuration) {
    if (!PreventClosedown) StartTransition(showType, transitionDuration, -1);
}

void Popup::OnFullyClosed() {
    popupIsActive = false;
    Conceal();
}

// ---- transitions

Popup::Way Popup::WayOf(ShowType showType) {
    using enum PopupShowType;
    constexpr Vec2 below{0, -1};
    switch (showType) {
    case SCALE_CENTER: return {.scale = 0};
    case SCALE_BOTTOM: return {.side = below, .scale = 0};
    case FADE: return {.fades = true};
    case ROTATE: return {.turns = true, .fades = true};
    case ROTATE_BOTTOM: return {.side = below, .turns = true, .fades = true};
    case MOVE_IN_TOP: return {.side = Vec2(0, 1)};
    case MOVE_IN_BOTTOM: return {.side = below};
    case MOVE_IN_LEFT: return {.side = Vec2(-1, 0)};
    case MOVE_IN_RIGHT: return {.side = Vec2(1, 0)};
    case STAMP: return {.scale = 4, .stamps = true};
    }
    return {};
}

// A side of 0 gives the middle, -1 or 1 half the canvas's size: on a canvas of 1920 by 1080, {0,
// -1} gives (0.5, -540). Without a canvas, the edges are at 0.
Vec2 Popup::PlaceAt(Vec2 side) const {
    constexpr float middle = 0.5f;      // units by which a popup in the middle is off the canvas's middle, to the right and up
    const engine::Canvas* canvas = object->GetInParents<engine::Canvas>(engine::WithInactive);
    const Vec2 edge = side * (canvas ? engine::RectTransform::Of(*canvas->object).Size() / 2.0f : Vec2(0));
    return {side.x == 0 ? middle : edge.x, side.y == 0 ? middle : edge.y};
}

// Needs way.scale, which Pose checks first. An opening stamp shrinks from 4 to 0.9 in three
// quarters of the time and then grows to 1; at part 0.375 its scale is 2.45. Closing swaps the
// ends, but the dip to 0.9 still comes at three quarters.
float Popup::ScaleAt(float part) const {
    constexpr float middleScale = 0.9f, middleAt = 0.75f;
    const float start = isOpening ? *way.scale : 1, end = isOpening ? 1 : *way.scale;
    if (!way.stamps) return engine::Lerp(start, end, part);
    return part < middleAt ? engine::Lerp(start, middleScale, part / middleAt) : engine::Lerp(middleScale, end, (part - middleAt) / (1 - middleAt));
}

void Popup::Pose(float part) const {
    // A quarter of the way into closing, part is 0.25 and open is 0.75. ScaleAt gets part, as it
    // swaps the ends itself.
    const float open = isOpening ? part : 1 - part;
    const float scale = way.scale ? ScaleAt(part) : 1;
    thisRectTransform->SetAnchoredPosition(glm::mix(PlaceAt(way.side.value_or(Vec2(0))), PlaceAt(Vec2(0)), open));
    thisRectTransform->object->SetLocalScale({scale, scale, 1});
    thisRectTransform->object->SetLocalAngles({0, way.turns ? 180 * (open - 1) : 0, 0});
    canvasGroup->alpha = way.fades ? open : 1;
}

void Popup::StartTransition(ShowType showType, float duration, int direction) {
    if (!initialized) Initalize();
    if (!transitionActive) transitionTimer = 0;
    popupIsActive = transitionActive = true;
    canvasGroup->interactable = false;
    globalDelay = duration;
    isOpening = direction > 0;
    way = WayOf(showType);
    // The hooks come after globalDelay, isOpening and way are set, so they can already rely on the
    // new transition.
    if (isOpening) OnBeginOpen();
    else OnBeginClose();
    Pose(0);
}

void Popup::Tick() {
    if (!transitionActive) return;
    // A duration of 0 never reaches the division: the next tick goes straight to the final pose.
    if (transitionTimer < globalDelay) {
        Pose(transitionTimer / globalDelay);
        transitionTimer += VaskTime::generalUITimeInfo.deltaTime;
        return;
    }
    Pose(1);
    // Cleared before the hooks run, so that IsFullyOpen is already true inside OnFullyOpened.
    transitionActive = false;
    popupIsActive = canvasGroup->interactable = isOpening;
    if (isOpening) OnFullyOpened();
    else OnFullyClosed();
    OnPopupAnimationFinished(popupIsActive);
}

} // namespace Vask
