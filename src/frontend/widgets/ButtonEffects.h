#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/ui/PointerEvent.h"

#include <vector>

namespace engine {
class Image;
}

namespace Vask {

/// Tints and scales a touch button of a level from a finger's press until that finger is lifted, even if it slides off.
class ButtonEffects : public Component, public engine::PointerHandler {
public:
    std::vector<Ref<engine::Image>> ColorEffect;
    Color ColorEffectColor;
    std::vector<Ref<SceneObject>> ScalingEffect;
    float ScalingEffectSize = 1;

    bool Handles(engine::PointerEventKind kind) const override;
    void OnPointer(const engine::PointerEvent& event) override;
    void Tick() override;

private:
    void Apply(bool pressed);

    bool isHeld = false;
    bool isApplied = false;
};

} // namespace Vask
