/*
 * Merges the two sisters into one machine, runs the machine's rounds of shooting and black hole,
 * and splits it up again. Routines and animation clips take turns: a routine sets a trigger and
 * waits for proceedingAllowed, which the clip raises through Proceed(). machineArmour spans
 * several routines: it is taken for the merger and for the black hole, and released when shooting
 * starts. The phase can end in the middle of a round, so Phase2Cleanup stops the effects of both
 * halves.
 */
#include "bosses/twins/Boss_Twins.h"

#include "audio/SoundInstance.h"
#include "audio/Sounds.h"
#include "bosses/common/BossWeapon.h"
#include "bosses/common/ForceField.h"
#include "bosses/common/Shield.h"
#include "bosses/common/Switcher.h"
#include "core/time/Waits.h"
#include "core/types/SoundFxLabel.h"
#include "engine/animation/Animator.h"
#include "engine/particles/ParticleSystem.h"
#include "hud/indicators/HUD_BossIndicator.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/Weapon.h"
#include "weapons/guns/WeaponHandler.h"
#include "weapons/guns/WeaponSlot.h"
#include "wingmen/DodgeAbility.h"
#include "world/screen/FadeOverlay.h"
#include "world/screen/ScreenEffects.h"

namespace Vask {

// ---- merging and splitting

Routine Boss_Twins::PhaseTransformation() {
    // The hold is kept in a member because it has to outlast this routine; P2Shooting releases it.
    machineArmour = transformer->Hold(Freedom::BE_HURT);
    for (SceneObject* part : {transformerEntity.Get(), p2Shield->object}) part->SetPosition(Vec3(transformationPosition, 0));
    for (const Sister* sister : Sisters()) {
        sister->animator->speed = 0;
        sister->dodge->dodgingChance = 0;
        sister->dodge->DisableDoging();
        sister->spot->colliderHandler->DisableAllColliders(false);
    }
    for (bool areThere = false; !areThere; co_await NextFrame()) {
        areThere = true;
        for (const Sister* sister : Sisters()) {
            // The operator &= evaluates its right side even when areThere is already false, so
            // both sisters move in each frame. With && the second would wait for the first.
            areThere &= Approach(*sister->entity, transformationPosition, moveToTransformationSpeed) <= 0.1f;
            areThere &= sister->dodge->state == DodgeAbility::DodgeState::DETECTING;
        }
    }
    p2Shield->Intitialize(*transformer, p2ShieldRadius);
    co_await Transform(combineTwins);
}

Routine Boss_Twins::PhaseSplitUp() {
    for (const Sister* sister : Sisters()) sister->entity->SetPosition(Vec3(transformationPosition, 0));
    proceedingAllowed = false;                  // a black hole that was cut short may have set it
    transformerAnimator->SetTrigger("TwinSegregation");
    co_await WaitingForAnimationTrigger();
    co_await Transform(seperateTwins);
}

// The switcher is passed by value, because the routine still uses it after a suspension, when a
// referenced argument could be gone.
Routine Boss_Twins::Transform(Ref<Switcher> sequence) {
    transformationEffect->object->SetPosition(transformerEntity->Position());
    sequence->Activate();
    Sounds::Play(SoundFxLabel::BossTwinsTransformation);
    while (sequence->active()) co_await NextFrame();
    for (const HeldSound* sound : {&transformerBlackHoleFormingSFX, &blackHoleSFX})
        if (sound->IsPlaying()) sound->Get()->StopSound(true);
}

// Taking the flag also clears it, so one signal ends one wait. A signal that came before the wait
// ends it at once, which is why the flag is cleared before a trigger is set.
Routine Boss_Twins::WaitingForAnimationTrigger() {
    while (!std::exchange(proceedingAllowed, false)) co_await NextFrame();
}

// ---- the machine

Routine Boss_Twins::Phase2() {
    Phase2PhaseSetup();
    // The loop has no exit of its own. The shockwave's reset after a black hole prepares it for
    // the next P2Shooting, which switches it on.
    for (;;) {
        co_await P2Shooting();
        co_await P2BlackHole();
        AutoChangeWeaponTargetForCurrentPhaseNow();
        transformerShockwave->defaultWeapon()->ResetWeaponAndShoot(false, true);
        transformerShockwave->shootingHandler->SetNewActivationDelay(0, true);
    }
}

// Until the first black hole, the cannon aims at one of the squad who was chosen at random while the level loaded.
void Boss_Twins::Phase2PhaseSetup() {
    for (const Ref<BossWeapon>& flamethrower : transformerFlamethrowers) {
        flamethrower->defaultWeapon()->UseSpecificStartDelay(0, true);
        flamethrower->shootingHandler->SetNewActivationDelay(0, true);
        flamethrower->defaultWeaponSlot()->object->SetLocalPosition(Vec3(0));
    }
    // Opens the gate in StartBlackHoleLoop, which Phase2Cleanup closes again so that a late clip
    // event cannot restart the effect.
    blackHoleAllowed = true;
    if (bossIndicator) bossIndicator->UseSingleBar();
}

Routine Boss_Twins::P2Shooting() {
    // The shooting goes on until Update() returns true with this signal; Update() comes first so
    // that the signal is read after it.
    constexpr int blackHoleSignal = 0;
    p2ShootingActive = true;
    machineArmour.Release();
    ToggleFlamethrowers(false);
    transformerShockwave->shootingHandler->ToggleShooting(true, false);
    while (!shootingPatternModule.Update() || shootingPatternModule.signal != blackHoleSignal) co_await NextFrame();

    p2ShootingActive = false;
    transformerShockwave->shootingHandler->ToggleShooting(false, false);
    for (const Ref<BossWeapon>& flamethrower : transformerFlamethrowers) {
        flamethrower->defaultWeapon()->ResetWeaponAndReload(true, false);
        flamethrower->defaultWeapon()->DeactivatePrewarmObject();
    }
}

Routine Boss_Twins::P2BlackHole() {
    // A signal left over from earlier would end the first wait before the clip has got that far.
    // That wait ends with StartBlackHoleLoop, the second with the clip's GoBackToShooting.
    proceedingAllowed = false;
    transformerAnimator->SetTrigger("BlackHoleStart");
    co_await WaitingForAnimationTrigger();

    p2ForceField->ActivateForceField(ForceField::Force::PULLING, p2DurationTillMaxSuckInStrength);
    // The hold starts here and not with the clip's trigger, so the lead-up to the black hole still
    // belongs to the time without it.
    machineArmour = transformer->Hold(Freedom::BE_HURT);
    co_await WaitOn(*timeRef, p2BlackHoleDuration);

    transformerAnimator->SetTrigger("BlackHoleEnd");
    p2ForceField->DeactivateForceField();
    blackHoleLoop->Stop();
    blackHoleExplosion->Play();
    // Both colours are white and differ only in alpha, so the fade does not pass through grey.
    constexpr Color white{1, 1, 1, 1}, clear{1, 1, 1, 0};
    if (Ref overlay = ScreenEffects::Instance()->fadeOverlay) overlay->Fade(clear, white, 0.25f, FadeOverlay::Return{clear});
    co_await WaitingForAnimationTrigger();
}

void Boss_Twins::ToggleFlamethrowers(bool on) {
    for (const Ref<BossWeapon>& flamethrower : transformerFlamethrowers) flamethrower->shootingHandler->ToggleShooting(on, true);
}

bool Boss_Twins::Phase2EnoughDamageDealt() const { return transformer->healthHandler->hp <= 0; }

void Boss_Twins::Phase2Cleanup() {
    transformerCannon->shootingHandler->ToggleShooting(false, false);
    transformerShockwave->shootingHandler->ToggleShooting(false, false);
    ToggleFlamethrowers(false);
    for (const Ref<BossWeapon>& flamethrower : transformerFlamethrowers) flamethrower->weaponHandler->DisableParentedProjectiles(false);
    p2ForceField->DeactivateForceField();
    p2Shield->PowerShieldsDown();
    transformerBlackHoleFormingSFX.StopNow();
    blackHoleSFX.StopNow();
    blackHoleAllowed = false;
    blackHoleLoop->Stop();
}

// ---- called by the machine's clips

void Boss_Twins::StartElectroEffects() {
    for (const Effect& effect : electroEffects) effect->Restart();
    // The old handle is about to be overwritten, and a loop still playing on it could not be
    // stopped any more.
    electroSFX.StopNow();
    electroSFX = PlayAt(transformerEntity, SoundFxLabel::BossTwinsElectric_Loop);
}

void Boss_Twins::EndElectroEffects() {
    for (const Effect& effect : electroEffects) effect->Stop();
    electroSFX.StopNow();
}

void Boss_Twins::StartBlackHoleLoop() {
    // This comes before the check, so that the waiting routine goes on even when the effect is not
    // allowed.
    Proceed();
    if (!blackHoleAllowed) return;
    blackHoleLoop->Restart();
    blackHoleSFX = PlayAt(transformerEntity, SoundFxLabel::BossTwinsBlackhole);
}

void Boss_Twins::BlackHoleExplosion() {
    p2Shield->DealDamage(p2BlackHoleDamage, true);
    ToggleFlamethrowers(false);
    EndElectroEffects();
    blackHoleSFX.End(transformerEntity.Get());
}

void Boss_Twins::StartFormingBlackHoleSFX() {
    transformerIdleSFX.StopNow();
    transformerBlackHoleFormingSFX = PlayAt(transformerEntity, SoundFxLabel::BossTwinsMechanic_AttackBlackhole_A);
}

void Boss_Twins::EndFormingBlackHoleSFX() { transformerBlackHoleFormingSFX.End(transformerEntity.Get()); }

void Boss_Twins::StartTransformerIdleSFX() {
    // A repeated clip event does not start the idle sound over.
    if (!transformerIdleSFX.IsPlaying()) transformerIdleSFX = PlayAt(transformerEntity, SoundFxLabel::BossTwinsMechanic_Idle);
}

void Boss_Twins::PlayTransformerFoldSFX() {
    transformerIdleSFX.StopNow();
    PlayAt(transformerEntity, SoundFxLabel::BossTwinsMechanic_End);
}

} // namespace Vask
