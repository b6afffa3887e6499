#pragma once

#include "engine/object/Event.h"
#include "engine/ui/SceneCall.h"
#include "engine/ui/Selectable.h"

namespace engine {

class RectTransform;

/// Lets players set a value between two limits by dragging. It places `fill` and `handle` by setting their anchors.
class Slider : public Selectable {
public:
    Ref<RectTransform> fill;            // stretched from the start to the value
    Ref<RectTransform> handle;          // stands at the value
    bool isVertical = false;            // from the bottom up, else from left to right
    Event<float> onValueChanged;        // raised for changes by the player and by code alike
    std::vector<SceneCall> calls;

    float Value() const { return value; }
    /// Sets the value, clamped to the limits, and rounded if the slider takes only whole numbers.
    void SetValue(float newValue);
    /// Returns the value's place between the limits: 0 at the lower one, 1 at the upper one.
    float Share() const;

    void SetMinValue(float limit);
    void SetMaxValue(float limit);
    void SetWholeNumbers(bool whole);

    bool Handles(PointerEventKind kind) const override;
    void OnPointer(const PointerEvent& event) override;
    void OnActivated() override;

private:
    struct Content;
    void PlaceParts();

    float minValue = 0, maxValue = 1;
    float value = 0;
    bool wholeNumbers = false;
};

} // namespace engine
