/*
 * Shows whether a dash is ready, and turns a click into the dash flag of the player's input.
 * Initialize has to come first: until it has stored an input, clicks and ToggleDashButtonImmage do
 * nothing. ActivateDashButton can later bring up a button that Initialize has hidden.
 */
#include "hud/buttons/DashButton.h"

#include "engine/object/Fields.h"
#include "engine/ui/Image.h"
#include "flow/game/GameController.h"
#include "hud/AntiObfuscator.h"
#include "input/PlayerInput.h"
#include "skills/pilot/PilotSystem.h"
#include "units/aircraft/PlayerAircraft.h"

namespace Vask {

FIELDS(DashButton, Component, skillIconActive, skillIconInActive, progressBar)

void DashButton::Initialize(PlayerInput* newPlayerInput, PlayerAircraft* playerAircraft) {
    // Once an input is stored, further calls change nothing, so the button is not registered
    // again.
    if (playerInput) return;
    playerInput = newPlayerInput;
    if (playerAircraft) playerAircraft->RegisterDashButton(this);
    const Ref<PilotSystem> pilots = PilotSystem::Instance();
    const bool isAllowed = pilots && pilots->dashEnabled;
    object->SetActive(isAllowed);
    ToggleDashButtonImmage(isAllowed);
    // ToggleDashButtonImmage(false) has just enabled this icon. Without a permitted dash, neither
    // icon is to stay enabled.
    if (!isAllowed && skillIconInActive) skillIconInActive->SetEnabled(false);
}

void DashButton::ToggleDashButtonImmage(bool isActive) {
    if (!playerInput) return;
    if (skillIconActive) skillIconActive->SetEnabled(isActive);
    if (skillIconInActive) skillIconInActive->SetEnabled(!isActive);
    SetDashProgressFillBar(isActive ? 1 : 0);
    const Ref<GameController> game = GameController::Instance();
    if (game && game->antiObfuscator) game->antiObfuscator->ToggleDashObfuscator(isActive);
}

void DashButton::SetDashProgressFillBar(float fillProgress) {
    if (progressBar) progressBar->fillAmount = fillProgress;
}

void DashButton::ActivateDashButton() {
    ToggleDashButtonImmage(true);
    object->SetActive(true);
}

void DashButton::OnPointer(const engine::PointerEvent&) {
    if (playerInput) playerInput->SetDashFlag();
}

} // namespace Vask
