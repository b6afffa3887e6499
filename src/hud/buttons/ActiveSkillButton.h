#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/ui/PointerEvent.h"

namespace Vask {

class HUD_PlayerUI_Element;

/// Where a finger touches the skill button. The player's display knows what that means.
class ActiveSkillButton : public Component, public engine::PointerHandler {
public:
    void Initialize(Ref<HUD_PlayerUI_Element> newPlayerUI) { HUD_PlayerUI = newPlayerUI; }

    bool Handles(engine::PointerEventKind kind) const override;
    void OnPointer(const engine::PointerEvent& event) override;

private:
    Ref<HUD_PlayerUI_Element> HUD_PlayerUI;
};

} // namespace Vask
