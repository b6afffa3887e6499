/*
 * Keeps a number between two limits and shows it through the anchors of two rectangles. A press or
 * drag becomes a place along the track, then a value, and takes the same way through SetValue as
 * changes by code and new limits do. SetValue stores the value and moves the parts before it tells
 * the listeners, so they find the slider up to date.
 */
#include "engine/ui/Slider.h"

#include "engine/ui/PrivateFields.h"
#include "engine/ui/RectTransform.h"

namespace engine {

FIELDS(Slider, Selectable, fill, handle, isVertical, calls)
PRIVATE_FIELDS(Slider, minValue, maxValue, wholeNumbers, value)
METHODS(Slider, SetValue)

void Slider::SetValue(float newValue) {
    newValue = std::max(std::min(newValue, maxValue), minValue);
    if (wholeNumbers) newValue = RoundHalfEven(newValue) + 0.0f;        // adding 0 turns -0 into 0
    const bool hasChanged = newValue != value;
    value = newValue;
    // Comes before the early return because a new limit can move the parts while the value stays:
    // at value 5, raising the upper limit from 10 to 20 takes the share from 0.5 to 0.25 without
    // raising an event.
    PlaceParts();
    if (!hasChanged) return;
    RunAll(calls);
    onValueChanged(value);
}

void Slider::SetMinValue(float limit) {
    minValue = limit;
    SetValue(value);
}
void Slider::SetMaxValue(float limit) {
    maxValue = limit;
    SetValue(value);
}
void Slider::SetWholeNumbers(bool whole) {
    wholeNumbers = whole;
    SetValue(value);
}

// Equal or reversed limits give 0, which also avoids dividing by zero.
float Slider::Share() const { return maxValue > minValue ? Clamp01((value - minValue) / (maxValue - minValue)) : 0; }

bool Slider::Handles(PointerEventKind kind) const { return kind == PointerEventKind::Drag || Selectable::Handles(kind); }

void Slider::OnPointer(const PointerEvent& event) {
    Selectable::OnPointer(event);
    if ((event.kind != PointerEventKind::Down && event.kind != PointerEventKind::Drag) || !IsInteractable()) return;
    // The handle moves within its parent, which may be shorter than the whole slider.
    const RectTransform* way = handle ? handle->Parent() : nullptr;
    if (!way) way = &RectTransform::Of(*object);
    const std::optional<Vec2> point = way->ScreenToLocal(event.position);
    const int axis = isVertical ? 1 : 0;
    const Rect area = way->Area();
    if (!point || area.Size()[axis] <= 0) return;
    // With limits 0 and 10, a track from -50 that is 200 long and a point at 0, the share is 50 /
    // 200 = 0.25 and the value 2.5, or 2 with whole numbers.
    SetValue(Lerp(minValue, maxValue, ((*point)[axis] - area.Min()[axis]) / area.Size()[axis]));
}

void Slider::OnActivated() {
    Selectable::OnActivated();
    PlaceParts();
}

void Slider::PlaceParts() {
    const int axis = isVertical ? 1 : 0;
    const auto place = [&](const Ref<RectTransform>& part, float from, float to) {
        if (!part) return;
        // Starts from the present anchors so that those across the slider's axis stay as they are.
        Vec2 min = part->AnchorMin(), max = part->AnchorMax();
        min[axis] = from;
        max[axis] = to;
        part->SetAnchorMin(min);
        part->SetAnchorMax(max);
    };
    place(fill, 0, Share());
    place(handle, Share(), Share());
}

} // namespace engine
