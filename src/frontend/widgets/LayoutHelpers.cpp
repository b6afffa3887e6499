/*
 * Fits rectangles to their children, their parent or the display. The two content fitters measure
 * when they are activated, and later on request or when their content changes, while MenuStage and
 * CoverParent work out their scale anew in each Tick and write it if it differs. The components
 * share no state.
 */
#include "frontend/widgets/LayoutHelpers.h"

#include "engine/app/Display.h"
#include "engine/draw/Screen.h"
#include "engine/object/Fields.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"

namespace Vask {

using engine::RectTransform;

FIELDS(StretchByContent, Component, minSize, maxSize, contentOffset, myRectTransform, contentRectsX, contentRectsY)
FIELDS(UsefulContentSizeFitter, Component, contentDirection, rectTransform, contentRectTransform, textComponent, offset, useMinSizeX,
       useMinSizeY, minSize)
FIELDS(SafeFrameHelper, Component, safeFrames, offsetPercentage, canvasScaler, isVisible)
FIELDS(MenuStage, Component, leastSize)
FIELDS(CoverParent, Component)

void StretchByContent::UpdateSizeByContent() {
    if (contentRectsY.empty()) return;
    Vec2 size(0);
    for (const Ref<RectTransform>& part : contentRectsX)
        if (part->object->IsActiveSelf()) size.x += part->SizeDelta().x + (part->Pivot().x != 0.5f ? std::abs(part->AnchoredPosition().x) : 0);

    // Sorts from the highest to the lowest, in the member list itself. The loop below overwrites
    // the height each time, so the last active part decides: one at y -60 with a height of 30
    // gives 90. If none is active, the distance of the highest part remains.
    std::ranges::stable_sort(contentRectsY, std::greater(), [](const Ref<RectTransform>& part) { return part->LocalPosition().y; });
    size.y = std::abs(contentRectsY.front()->AnchoredPosition().y);
    for (const Ref<RectTransform>& part : contentRectsY)
        if (part->object->IsActiveSelf()) size.y = part->SizeDelta().y + std::abs(part->AnchoredPosition().y);

    size += contentOffset;
    for (int axis : {0, 1}) {
        // The maximum is applied after the minimum, so it wins where the two conflict.
        if (minSize[axis] != 0) size[axis] = std::max(size[axis], minSize[axis]);
        if (maxSize[axis] != 0) size[axis] = std::min(size[axis], maxSize[axis]);
    }
    (myRectTransform ? *myRectTransform : RectTransform::Of(*object)).SetSizeDelta(size);
}

Routine StretchByContent::UpdateLater() {
    co_await NextFrame();
    UpdateSizeByContent();
}

static Vec2 ReachOfChildren(const SceneObject& parent) {
    Vec2 reach(0);
    for (const SceneObject& child : parent.Children()) {
        const RectTransform* rectangle = RectTransform::Find(child);
        if (!rectangle || !child.IsActiveSelf()) continue;
        const Vec2 at = rectangle->AnchoredPosition(), size = rectangle->SizeDelta();
        // A child that starts beyond the reach so far moves it to its own far edge. Two children
        // at x 0 and 110, each 100 wide, give 100 and then 210.
        if (at.x > reach.x) reach.x = at.x + size.x;
        if (std::abs(at.y) > reach.y) reach.y += size.y;
        reach = glm::max(reach, size);
        if (std::abs(at.y + size.y) > reach.y) reach.y = std::abs(at.y) + size.y;
    }
    return reach;
}

void UsefulContentSizeFitter::UpdateSize() {
    if (!rectTransform) rectTransform = &RectTransform::Of(*object);
    if (!contentRectTransform) contentRectTransform = &RectTransform::Of(*object);
    if (textComponent) textString = textComponent->text;
    // Text and count are noted before the early return. Otherwise Tick would find the same change
    // again in each frame.
    childCount = contentRectTransform->object->ChildCount();
    if (childCount == 0) return;

    Vec2 size = ReachOfChildren(*contentRectTransform->object);
    if (contentDirection == ContentDirection::HORIZONTAL) size.y = rectTransform->SizeDelta().y;
    if (contentDirection == ContentDirection::VERTICAL) size.x = rectTransform->SizeDelta().x;
    // Keeps the measured size, without the minimum and the offset that follow.
    currentContentSize = size;
    if (useMinSizeX) size.x = std::max(size.x, minSize.x);
    if (useMinSizeY) size.y = std::max(size.y, minSize.y);
    if (size.x != 0 && size.y != 0) rectTransform->SetSizeDelta(size + offset);
}

void UsefulContentSizeFitter::Tick() {
    if (contentRectTransform->object->ChildCount() != childCount || (textComponent && textComponent->text != textString)) UpdateSize();
}

bool RectExtensions::Contains(const Rect& self, const Rect& rect, bool acceptPartly) {
    const Vec2 low = rect.Min(), high = rect.Max();
    if (!acceptPartly) return self.Contains(low) && self.Contains(high);
    for (Vec2 corner : {Vec2(low.x, high.y), high, Vec2(high.x, low.y), low})
        if (self.Contains(corner)) return true;
    // Finds an overlap in which no corner of `rect` lies inside. With `self` from (0, 0) to (10,
    // 10), a bar from (-5, 4) to (15, 6) crosses it that way.
    return self.Min().x < high.x && self.Max().x > low.x && self.Min().y < high.y && self.Max().y > low.y;
}

void SafeFrameHelper::ShowSafeFrame() {
    isVisible = !isVisible;
    for (std::size_t i = 0; i < safeFrames.size(); ++i) {
        safeFrames[i]->object->SetActive(isVisible);
        if (!isVisible) continue;
        const int axis = i < 2 ? 1 : 0;
        Vec2 size = safeFrames[i]->SizeDelta();
        // Halves the percentage, because two opposite bands share it: 5 percent of a height of
        // 1080 makes 27 for each.
        size[axis] = canvasScaler->referenceResolution[axis] * offsetPercentage / 200;
        safeFrames[i]->SetSizeDelta(size);
    }
}

void SafeFrameHelper::OnCreate() {
    if (isVisible) ShowSafeFrame();
}

void MenuStage::Tick() {
    RectTransform& stage = RectTransform::Of(*object);
    const Vec2 whole = stage.Parent()->Size();
    // Turns screen pixels into units of the parent: 48 of 960 pixels are 96 units of a parent 1920
    // wide. That leaves a room of 1824, and with a least width of 1920 the scale is 0.95.
    const float notch = whole.x * engine::Display::SafeArea().x / float(engine::Screen::width);
    const Vec2 room = whole - Vec2(notch, 0);
    const float scale = std::min({1.0f, room.x / leastSize.x, room.y / leastSize.y});
    // Also stops a NaN from a parent without a size, and keeps the division below from dividing by
    // 0.
    if (!(scale > 0)) return;
    stage.SetAnchoredPosition({notch / 2, 0});
    // Dividing by the scale cancels it on the screen: 1824 / 0.95 gives the children 1920 units,
    // drawn 1824 wide.
    stage.SetSize(room / scale);
    if (object->LocalScale().x != scale) object->SetLocalScale(scale);
}

void CoverParent::Tick() {
    const RectTransform& own = RectTransform::Of(*object);
    const Vec2 needed = own.Parent()->Size() / own.Size();
    // The larger ratio leaves no gap on either axis. An object of 100 x 100 in a parent of 200 x
    // 100 is scaled by 2 and overlaps above and below.
    const float scale = std::max(needed.x, needed.y);
    if (object->LocalScale().x != scale) object->SetLocalScale(scale);
}

} // namespace Vask
