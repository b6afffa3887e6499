#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/ui/PointerEvent.h"

namespace engine {
class Image;
}

namespace Vask {

class PlayerAircraft;
class PlayerInput;

/// Lets the aircraft dash, where pilots can. They say when the next dash is ready.
class DashButton : public Component, public engine::PointerHandler {
public:
    Ref<engine::Image> skillIconActive, skillIconInActive;      // ready, not ready
    Ref<engine::Image> progressBar;                             // how soon; may be missing

    void Initialize(PlayerInput* newPlayerInput, PlayerAircraft* playerAircraft);
    void ToggleDashButtonImmage(bool isActive);
    void SetDashProgressFillBar(float fillProgress);
    void ActivateDashButton();

    bool Handles(engine::PointerEventKind kind) const override { return kind == engine::PointerEventKind::Click; }
    void OnPointer(const engine::PointerEvent& event) override;

private:
    Ref<PlayerInput> playerInput;                               // none before it is initialised
};

} // namespace Vask
