/*
 * Passes what a pointer does on the button to the HUD_PlayerUI_Element that Initialize was given,
 * and does nothing while there is none. Drags and exits go through even while the game is paused,
 * but presses and releases do not.
 */
#include "hud/buttons/ActiveSkillButton.h"

#include "engine/object/Fields.h"
#include "flow/game/GlobalController.h"
#include "hud/player/HUD_PlayerUI_Element.h"

namespace Vask {

using engine::PointerEventKind;

FIELDS(ActiveSkillButton, Component)

bool ActiveSkillButton::Handles(PointerEventKind kind) const {
    return kind == PointerEventKind::Down || kind == PointerEventKind::Up || kind == PointerEventKind::Drag || kind == PointerEventKind::Exit;
}

void ActiveSkillButton::OnPointer(const engine::PointerEvent& event) {
    if (!HUD_PlayerUI) return;
    if (event.kind == PointerEventKind::Drag) return HUD_PlayerUI->OnDragOngoing(event);
    if (event.kind == PointerEventKind::Exit) {
        if (event.pressed == object) HUD_PlayerUI->OnSkillButtonExit();         // a finger that steers may also cross the button
        return;
    }
    if (GlobalController::Instance()->InternalCurrentGameState == GameState::PAUSED) return;
    // Handles lets four kinds of event through, and two of them have returned above, so what is
    // not Down here is Up.
    if (event.kind == PointerEventKind::Down) HUD_PlayerUI->SkillButtonPointerDown(event);
    else HUD_PlayerUI->SkillButtonPointerUp(event);
}

} // namespace Vask
