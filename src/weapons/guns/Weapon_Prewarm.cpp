/*
 * Shows a weapon's warning in two ways. CheckForPrewarmActions does one step for the timer value
 * it is given, while TriggerPrewarm starts PrewarmRoutine, which counts its own time frame by
 * frame and plays no animation. Both rely on the same helpers, which read weaponData without a
 * check, so these two entry points test it first.
 */
#include "weapons/guns/Weapon.h"

#include "audio/Sounds.h"
#include "engine/animation/Animator.h"
#include "engine/draw/SpriteRenderer.h"

/// Warns players before a weapon fires: the weapon changes its colour, shows an effect, plays an animation and makes a sound.
namespace Vask {

void Weapon::CheckForPrewarmActions(float prewarmActionTimer) {
    if (!automaticPrewarmControl || !weaponData) return;
    PrewarmColor(prewarmActionTimer);
    // The check succeeds even if the weapon has no prewarmObject, so sound and animation do not
    // need one. They do need a prewarmObjectDelay above 0.
    if (!PrewarmObjectCheck(prewarmActionTimer)) return;
    PrewarmAnimation();
    PlayPrewarmSound();
    IsPrewarmActive = true;
}

void Weapon::TriggerPrewarm(float glow) {
    if (prewarmRoutineActive || !weaponData || !object->IsActive()) return;
    prewarmRoutineActive = true;
    Start(PrewarmRoutine(glow));
}

Routine Weapon::PrewarmRoutine(float glow) {
    IsPrewarmActive = true;
    PlayPrewarmSound();
    float elapsed = 0;
    for (bool colors = true, charges = true; colors || charges;) {
        elapsed += UnitDeltaTime();
        colors = colors && PrewarmColor(elapsed);
        charges = charges && PrewarmObjectCheck(elapsed);
        co_await NextFrame();
    }
    IsPrewarmActive = false;
    // Time goes on from the loop above: with a glow of 3, an effect that took 1 to charge stays
    // for about 2 more, unless a burst starts first.
    for (; elapsed < glow && !burstStarted; co_await NextFrame()) elapsed += UnitDeltaTime();
    prewarmRoutineActive = false;
    DeactivatePrewarmObject();
}

bool Weapon::PrewarmColor(float prewarmColorTimer) {
    const PrewarmData& prewarm = weaponData->prewarmData;
    constexpr Color white;
    if (prewarm.prewarmColorizeDelay <= 0 || prewarm.prewarmColor == white) return false;
    const bool goesOn = prewarmColorTimer < prewarm.prewarmColorizeDelay;
    Color shown = white;
    if (goesOn) {
        // The reload timer picks the shade, and the parameter only decides whether to tint at all.
        // A timer of 0.25 with a delay of 0.5 reads the curve at 0.5; a result of 1 gives white.
        const float whiteness = prewarm.prewarmColorCurve.Evaluate(weaponReloadTimer / prewarm.prewarmColorizeDelay);
        shown = engine::Lerp(prewarm.prewarmColor, white, whiteness);
    }
    for (const Ref<engine::SpriteRenderer>& sprite : mySprites)
        if (sprite) sprite->color = shown.WithAlpha(sprite->color.a);
    return goesOn;
}

bool Weapon::PrewarmObjectCheck(float prewarmActionTimer) {
    if (weaponData->prewarmData.prewarmObjectDelay <= 0 || prewarmActionTimer > prewarmDelay) return false;
    if (prewarmObject) prewarmObject->SetActive(true);
    return true;
}

void Weapon::PrewarmAnimation() {
    if (weaponData->prewarmData.prewarmAnimationDelay == 0 || !weaponAnimator) return;
    weaponAnimator->ResetTrigger("Prewarm");
    weaponAnimator->SetTrigger("Prewarm");
}

void Weapon::PlayPrewarmSound() {
    const PrewarmSounds kind = weaponData->prewarmData.prewarmSound;
    if (prewarmSound.IsPlaying() || kind == PrewarmSounds::None) return;
    prewarmSound = Sounds::PlayPrewarm(kind, object);
}

void Weapon::DeactivatePrewarmObject() {
    if (prewarmObject) prewarmObject->SetActive(false);
    IsPrewarmActive = false;
}

} // namespace Vask
