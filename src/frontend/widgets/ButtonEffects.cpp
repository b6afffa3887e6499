#include "frontend/widgets/ButtonEffects.h"

#include "engine/object/Fields.h"
#include "engine/ui/Image.h"
#include "flow/game/GlobalController.h"

namespace Vask {

FIELDS(ButtonEffects, Component, ColorEffect, ColorEffectColor, ScalingEffect, ScalingEffectSize)

bool ButtonEffects::Handles(engine::PointerEventKind kind) const {
    return kind == engine::PointerEventKind::Down || kind == engine::PointerEventKind::Up;
}

void ButtonEffects::OnPointer(const engine::PointerEvent& event) {
    isHeld = event.kind == engine::PointerEventKind::Down;
    Apply(isHeld);
}

// Apply does nothing in a pause. So if the finger was lifted during the pause, the effect ends here, once the game goes on.
void ButtonEffects::Tick() {
    if (isApplied && !isHeld) Apply(false);
}

void ButtonEffects::Apply(bool pressed) {
    Ref global = GlobalController::Instance();
    if (pressed == isApplied || !global || global->InternalCurrentGameState != GameState::GAMEPLAY) return;
    isApplied = pressed;
    const auto factor = [pressed](float value) { return pressed || value == 0 ? value : 1 / value; };
    const Color tint{factor(ColorEffectColor.r), factor(ColorEffectColor.g), factor(ColorEffectColor.b), factor(ColorEffectColor.a)};
    for (const Ref<engine::Image>& image : ColorEffect) image->color = image->color * tint;
    for (const Ref<SceneObject>& part : ScalingEffect) part->SetLocalScale(part->LocalScale() * factor(ScalingEffectSize));
}

} // namespace Vask
