#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/ui/PointerEvent.h"

namespace Vask {

class HUD_PlayerUI_Element;

/// Tells the player's panel what a finger does on the skill button.
class ActiveSkillButton : public Component, public engine::PointerHandler {
public:
    void Initialize(Ref<HUD_PlayerUI_Element> newPlayerUI) { HUD_PlayerUI = newPlayerUI; }

    bool Handles(engine::PointerEventKind kind) const override;
    void OnPointer(const engine::PointerEvent& event) override;

private:
    Ref<HUD_PlayerUI_Element> HUD_PlayerUI;
};

} // namespace Vask
