#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/object/Callback.h"
#include "engine/object/Enum.h"
#include "engine/object/Event.h"

namespace engine {
class Button;
class CanvasGroup;
class Image;
class ParticleSystem;
class Sprite;
}

namespace Vask {

class HUD_BarHandler;
class PilotActiveSkill;

ENUM(ButtonStates, ACTIVE, PRESSED, INACTIVE)

/// How the skill button looks: ready, just used, or cooling down. The class Pilot counts the cooldown down, and reports the
/// remaining time here.
class SpecialAbilityButton : public Component {
public:
    Ref<engine::Image> buttonImage;                 // the skill's icon
    Ref<engine::Button> touchButton;                // this and all the references below may be null
    Ref<engine::ParticleSystem> activeEffect, inactiveEffect, pressedEffect;
    Ref<engine::CanvasGroup> canvasGroup;
    Ref<HUD_BarHandler> abilityCooldownBar;

    engine::Event<bool> OnBwToggle;                 // true: the icon loses its colours; false: it has them again
    engine::Event<> onButtonActive;                 // the cooldown is over

    /// Sets the button up for a skill. Later calls change only the skill, its icon and the cooldown.
    void SetupAbilityButton(float cooldownTime, engine::Sprite* baseSprite, PilotActiveSkill* newSkill);
    void SwitchState(ButtonStates currentState);
    ButtonStates CurrentButtonState() const { return currentButtonState; }
    void SwapSKillReference(PilotActiveSkill* newSkill);
    /// Null changes nothing.
    void SwapButtonImage(engine::Sprite* newSprite);

    // Seconds. The timer counts down to 0.
    void ChangeCooldown(float newCooldown);
    void ChangeCooldownTimer(float newTimer);
    float GetCooldown() const { return cooldownDuration; }
    float GetCooldownTimer() const { return cooldownTimer; }
    void UpdateFillingOfBar(bool allowed);

    void EnsureRepaint(bool isVisible);
    /// Shows the button if `toBasePosition` is set, otherwise hides it. In spite of the names, the button does not move.
    void MoveButton(bool toBasePosition);

    void Tick() override;

private:
    void ShowIcon();
    void ShowActive();
    void ShowPressed();
    void ShowInactive();
    Routine PressAnimation();
    void ShowCooldown();
    void ToggleTouch(bool isOn);

    Ref<PilotActiveSkill> skill;
    ButtonStates currentButtonState = ButtonStates::ACTIVE;
    float cooldownDuration = 1;
    float cooldownTimer = 0;
    Vec3 originalIconScale{1};
    float maxEmission = 100;                        // particles a second at the end of the cooldown
    bool touchAllowed = true;
    bool initialized = false;
};

} // namespace Vask
