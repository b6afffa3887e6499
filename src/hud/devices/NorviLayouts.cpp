/*
 * Works out the widths and positions of a row of widgets, and the size of a rectangle around a
 * text. The row takes two passes, since the first child's place depends on the sum of all widths.
 */
#include "hud/devices/NorviLayouts.h"

#include "engine/object/Fields.h"
#include "engine/object/SceneObject.h"
#include "engine/ui/RectTransform.h"

namespace Vask {

using engine::RectTransform;

FIELDS(NorviText, engine::Text, defaultFontID)
FIELDS(NorviCenterElements, engine::Layout, autoReadOutChildRects, extraSpace, includeSelf, childRects)
FIELDS(NorviContentSizeFitter, engine::Layout, contentRect, rectMinSize, rectMaxSize)

namespace {

// Puts the middle of a rectangle `x` units from its anchor, whatever its pivot.
void Centre(RectTransform& rectangle, float x) {
    // With a pivot of 0 and a width of 100, the pivot goes to x - 50, which puts the middle at x.
    rectangle.SetAnchoredPosition({x + (rectangle.Pivot().x - 0.5f) * rectangle.Width(), rectangle.AnchoredPosition().y});
}

} // namespace

void NorviCenterElements::LayOutHorizontally() {
    if (autoReadOutChildRects) {
        childRects.clear();
        for (engine::SceneObject& child : object->Children())
            if (RectTransform* rectangle = RectTransform::Find(child)) childRects.push_back(rectangle);
    }
    // Null entries would be dereferenced below, and would count when extraSpace is divided.
    std::erase_if(childRects, [](const Ref<RectTransform>& child) { return !child; });

    float total = extraSpace;
    for (const Ref<RectTransform>& child : childRects) {
        child->SetAnchorMin(Vec2(0.5f));
        child->SetAnchorMax(Vec2(0.5f));
        total += child->Width();
    }
    Rectangle().SetWidth(total);

    // Widths of 100 and 50 with an extraSpace of 20 make a total of 170. The row starts at -85,
    // the middles come to -35 and 50, and `start` ends at 85, the row's right edge.
    float start = -total / 2;
    for (const Ref<RectTransform>& child : childRects) {
        const float width = child->Width();
        Centre(*child, start + width / 2);
        start += width + extraSpace / float(childRects.size());
    }
    if (includeSelf) Centre(Rectangle(), start + total / 2);
}

void NorviContentSizeFitter::UpdateSize() {
    RectTransform& content = contentRect ? *contentRect : Rectangle();
    const auto* text = content.object->Get<engine::Text>();
    if (!text) return;
    Vec2 size{text->PreferredWidth(), content.Height()};
    for (int axis = 0; axis < 2; ++axis) {
        if (rectMinSize[axis] > 0) size[axis] = std::max(size[axis], rectMinSize[axis]);
        // Applied after the minimum, so the maximum wins if the two contradict each other.
        if (rectMaxSize[axis] > 0) size[axis] = std::min(size[axis], rectMaxSize[axis]);
    }
    if (size != content.Size()) content.SetSize(size);
}

} // namespace Vask
