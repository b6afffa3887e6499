#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/ui/PointerEvent.h"

namespace engine {
class Image;
}

namespace Vask {

class PlayerAircraft;
class PlayerInput;

/// The touch button for a dash, hidden until a pilot's skill enables dashes. PilotSystem tells it when the next dash is ready.
class DashButton : public Component, public engine::PointerHandler {
public:
    Ref<engine::Image> skillIconActive, skillIconInActive;      // ready, not ready
    Ref<engine::Image> progressBar;                             // fills until the next dash is ready; may be null

    void Initialize(PlayerInput* newPlayerInput, PlayerAircraft* playerAircraft);
    void ToggleDashButtonImmage(bool isActive);
    void SetDashProgressFillBar(float fillProgress);
    void ActivateDashButton();

    bool Handles(engine::PointerEventKind kind) const override { return kind == engine::PointerEventKind::Click; }
    void OnPointer(const engine::PointerEvent& event) override;

private:
    Ref<PlayerInput> playerInput;                               // null before Initialize
};

} // namespace Vask
