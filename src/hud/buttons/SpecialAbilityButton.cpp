/*
 * Takes the skill button through the states ACTIVE, PRESSED and INACTIVE. SwitchState stores a
 * state and shows it. PRESSED starts an animation that ends by switching to INACTIVE, and from
 * there Tick goes back to ACTIVE once the cooldown timer is at 0. A press fills the timer, but
 * nothing here counts it down: that comes in through ChangeCooldownTimer. SetupAbilityButton has
 * to run first, because it stores the icon's scale, on which the animation and the ready state
 * rely.
 */
#include "hud/buttons/SpecialAbilityButton.h"

#include "core/VaskUtil.h"
#include "core/time/Waits.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Fields.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "hud/player/HUD_BarHandler.h"
#include "skills/pilot/PilotActiveSkill.h"

namespace Vask {

FIELDS(SpecialAbilityButton, Component, buttonImage, touchButton, activeEffect, inactiveEffect, pressedEffect, canvasGroup, abilityCooldownBar)

namespace {

constexpr float popSeconds = 0.2f;          // after a press the icon grows for this time, then shrinks for as long
constexpr float popSize = 1.5f;

template<class Part>
void Switch(const Ref<Part>& part, bool isOn) {
    if (part) part->object->SetActive(isOn);
}

} // namespace

void SpecialAbilityButton::SetupAbilityButton(float cooldownTime, engine::Sprite* baseSprite, PilotActiveSkill* newSkill) {
    skill = newSkill;
    cooldownDuration = cooldownTime;
    SwapButtonImage(baseSprite);
    if (initialized) return;
    initialized = true;
    // Stored only once. A later call could come during the press animation, and would take the
    // enlarged icon for the original.
    originalIconScale = buttonImage->object->LocalScale();
    // Has to be read before the first cooldown: ShowInactive sets the rate to 0, and ShowCooldown
    // then raises it towards this value.
    if (inactiveEffect) maxEmission = inactiveEffect->emission.rate.Evaluate(0, 0);
    // If the touch button is inactive at setup, ToggleTouch leaves it so from then on.
    touchAllowed = touchButton && touchButton->object->IsActive();
    SwitchState(ButtonStates::ACTIVE);
}

void SpecialAbilityButton::SwitchState(ButtonStates currentState) {
    // Set before the state is shown, because ShowIcon chooses between the skill's two sprites by
    // it.
    currentButtonState = currentState;
    switch (currentState) {
    case ButtonStates::ACTIVE: return ShowActive();
    case ButtonStates::PRESSED: return ShowPressed();
    case ButtonStates::INACTIVE: return ShowInactive();
    }
}

void SpecialAbilityButton::ToggleTouch(bool isOn) {
    if (!touchAllowed || !touchButton) return;
    touchButton->interactable = isOn;
    touchButton->object->SetActive(isOn);
}

void SpecialAbilityButton::ShowActive() {
    ShowIcon();
    OnBwToggle(false);
    ToggleTouch(true);
    Switch(activeEffect, true);
    Switch(inactiveEffect, false);
    Switch(pressedEffect, false);
    buttonImage->color = VaskUtil::Color_White;
    buttonImage->object->SetLocalScale(originalIconScale);
}

void SpecialAbilityButton::ShowPressed() {
    // Tick looks at the timer only in INACTIVE, which the animation reaches after about 0.4
    // seconds. If the timer is at 0 by then, the next Tick makes the button ready.
    cooldownTimer = cooldownDuration;
    ToggleTouch(false);
    Start(PressAnimation());
    ShowIcon();
    OnBwToggle(true);
}

void SpecialAbilityButton::ShowInactive() {
    if (inactiveEffect) inactiveEffect->emission.rate = 0;
    Switch(inactiveEffect, true);
    Switch(activeEffect, false);
    if (abilityCooldownBar) abilityCooldownBar->TriggerBarFill(cooldownDuration, false);
}

Routine SpecialAbilityButton::PressAnimation() {
    Switch(activeEffect, false);
    Switch(pressedEffect, true);
    SceneObject& icon = *buttonImage->object;
    // Grows from the present scale to 1.5 times the original, then shrinks to the original. Both
    // targets come from originalIconScale, so the icon's size does not drift over many presses.
    for (const float size : {popSize, 1.0f}) {
        const Vec3 from = icon.LocalScale(), to = originalIconScale * size;
        for (Tween pop(VaskTime::gameUITimeInfo, popSeconds); pop; co_await pop.Next()) icon.SetLocalScale(engine::Lerp(from, to, pop.Part()));
    }
    SwitchState(ButtonStates::INACTIVE);
}

void SpecialAbilityButton::Tick() {
    if (currentButtonState == ButtonStates::INACTIVE) ShowCooldown();
    // PRESSED is left out, because ToggleTouch(false) has switched the touch button off there, and
    // this line would set `interactable` again.
    if (touchButton && touchAllowed && currentButtonState == ButtonStates::ACTIVE) touchButton->interactable = !VaskTime::isPaused;
}

// During the cooldown, lets an arc of particles grow to a full ring, and get denser. After it, makes the button ready.
void SpecialAbilityButton::ShowCooldown() {
    if (cooldownTimer <= 0) {
        // Listeners run while the state is still INACTIVE, so CurrentButtonState does not yet tell
        // them ACTIVE.
        onButtonActive();
        return SwitchState(ButtonStates::ACTIVE);
    }
    if (!inactiveEffect || cooldownDuration <= 0) return;
    // With a cooldown of 8 seconds and 2 left, this is (8 - 2) / 8 = 0.75: an arc of 270 degrees
    // and three quarters of the full rate. The clamp gives 0 when the timer exceeds the duration,
    // as it can after ChangeCooldown has shortened the cooldown.
    const float done = engine::Clamp01((cooldownDuration - cooldownTimer) / cooldownDuration);
    inactiveEffect->shape.arc = done * 360;
    inactiveEffect->emission.rate = maxEmission * done;
}

// ---- the icon

void SpecialAbilityButton::ShowIcon() {
    if (skill) SwapButtonImage(currentButtonState == ButtonStates::ACTIVE ? skill->GetCurrentButtonSprite() : skill->GetCurrentButtonSpriteBw());
}

void SpecialAbilityButton::SwapSKillReference(PilotActiveSkill* newSkill) {
    skill = newSkill;
    ShowIcon();
}

void SpecialAbilityButton::SwapButtonImage(engine::Sprite* newSprite) {
    if (!newSprite) return;
    buttonImage->sprite = newSprite;
    buttonImage->SetNativeSize();
}

void SpecialAbilityButton::EnsureRepaint(bool isVisible) {
    buttonImage->SetEnabled(isVisible);
    // Each of these two effects comes back only in its own state. In PRESSED both stay off, and
    // pressedEffect is left as it is.
    Switch(activeEffect, isVisible && currentButtonState == ButtonStates::ACTIVE);
    Switch(inactiveEffect, isVisible && currentButtonState == ButtonStates::INACTIVE);
    Switch(abilityCooldownBar, isVisible);
}

void SpecialAbilityButton::MoveButton(bool toBasePosition) { object->SetActive(toBasePosition); }

// ---- the cooldown

void SpecialAbilityButton::ChangeCooldown(float newCooldown) {
    cooldownDuration = newCooldown;
    if (abilityCooldownBar) abilityCooldownBar->UpdateDuration(newCooldown);
}

void SpecialAbilityButton::ChangeCooldownTimer(float newTimer) {
    cooldownTimer = newTimer;
    if (abilityCooldownBar) abilityCooldownBar->UpdateTimer(newTimer);
}

void SpecialAbilityButton::UpdateFillingOfBar(bool allowed) {
    if (abilityCooldownBar) abilityCooldownBar->blockFilling = !allowed;
}

} // namespace Vask
