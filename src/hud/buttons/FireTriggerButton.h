#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/ui/PointerEvent.h"

namespace engine {
class Image;
}

namespace Vask {

class PlayerInput;

/// Fires while it is held. A tap switches automatic fire on. The end of the next press, short or long, switches it off.
class FireTriggerButton : public Component, public engine::PointerHandler {
public:
    Ref<engine::Image> BaseImage, PressedImage, AutoImage;      // idle, held, firing by itself
    float autoToggleDuration = 0.1f;                            // seconds; a longer press is no tap

    void Initialize(PlayerInput* newPlayerInput);
    void ToggleAutoFire(bool newState);
    void ResetAutoFireDuringCutscene();

    bool Handles(engine::PointerEventKind kind) const override;
    void OnPointer(const engine::PointerEvent& event) override;
    void Tick() override;

private:
    bool isNotReady() const;
    void ShowState();
    void TakeWaitingFinger(const engine::PointerEvent& event);

    Ref<PlayerInput> playerInput;
    float timer = 0;                                            // seconds for which the button has been held
    bool wasPressed = false;                                    // a finger holds the button
    bool isNoTap = false;                                       // that finger fires, but leaves automatic fire as it is
    bool autoFireEnabled = false;
};

} // namespace Vask
