/*
 * Visits a canvas depth first, each object before its children, and hands its graphics to See.
 * State and view are passed down as values, so a group or mask affects what is below it but not
 * its siblings.
 */
#include "engine/ui/CanvasWalk.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Mask.h"
#include "engine/ui/RectTransform.h"

namespace engine {

namespace {

Rect Common(const Rect& a, const Rect& b) {
    // Rectangles that do not meet give a size of 0, not a negative one: 0 to 2 and 5 to 8 become 5
    // to 5.
    const Vec2 min = glm::max(a.Min(), b.Min()), max = glm::max(min, glm::min(a.Max(), b.Max()));
    return {min.x, min.y, max.x - min.x, max.y - min.y};
}

} // namespace

void CanvasWalk::Over(const Canvas& canvas) {
    top = &canvas;
    const Rect view = RectTransform::Of(*canvas.Root().object).WorldArea();
    const SceneObject* above = canvas.object->Parent();
    // The walk meets only groups from the canvas downwards, so those above a nested canvas are
    // joined here.
    Visit(*canvas.object, above ? CanvasGroup::StateOf(*above) : CanvasGroup::State(), view);
}

void CanvasWalk::Visit(SceneObject& object, CanvasGroup::State state, const Rect& view) {
    if (!object.IsActive()) return;
    Rect inner = view;
    if (const RectTransform* rectangle = RectTransform::Find(object)) {
        const RectTransform::Widgets& widgets = rectangle->widgets;
        const Canvas* canvas = widgets.canvas.Get();
        if (canvas && canvas != top && (canvas->sortsItself || !canvas->IsOn())) return;
        if (const CanvasGroup* group = widgets.group.Get(); group && group->IsOn()) state = group->Within(state);
        for (const Ref<Graphic>& graphic : widgets.graphics)
            if (graphic && graphic->IsOn()) See(*graphic, *rectangle, state, view);
        // A mask narrows the view for children only; graphics on its own object were given the
        // wider one.
        if (const Mask* mask = widgets.mask.Get(); mask && mask->IsOn()) inner = Common(view, rectangle->WorldArea());
    }
    for (SceneObject& child : object.Children()) Visit(child, state, inner);
}

} // namespace engine
