/*
 * Implements three ways for an aircraft to die, each started by DealDeath. The simple one leaves
 * the work to DeathHandler and adjusts its result. The heavy one runs on its own timer in
 * LateUpdateMe, from crash to explosion to CleanUp. The airship's has no timer here: its animation
 * clip sets the pace through ZeppelinAnimationEventReceiver, whose events call RemoveParts and
 * then Reparent. The heavy craft and the airship do not call the base DealDeath, so they set the
 * shared crash fields themselves.
 */
#include "units/health/SpecialDeathHandlers.h"

#include "audio/Sounds.h"
#include "core/time/VaskTime.h"
#include "core/types/SoundFxLabel.h"
#include "core/update/UpdateManager.h"
#include "engine/animation/Animator.h"
#include "engine/particles/ParticleSystem.h"
#include "motion/MotionHandler.h"
#include "motion/formations/SubFormation.h"
#include "units/aircraft/Aircraft.h"
#include "units/health/WeakSpot.h"
#include "units/special/SpawningAircraft.h"
#include "weapons/guns/ShootingHandler.h"
#include "world/effects/EffectsPool.h"

namespace Vask {

FIELDS(SimpleDeathHandler, DeathHandler, blockExplosionSound, explosionSound, explosionType)
FIELDS(JunkerDeathHandler, DeathHandler, explosionSound)
FIELDS(ZeppelinDeathHandler, DeathHandler)
FIELDS(ZeppelinAnimationEventReceiver, Component)
METHODS(ZeppelinAnimationEventReceiver, DeathEvent, ReparentEvent)

static void Play(SoundFxLabel sound, SceneObject* source, bool alwaysHearable) {
    Sounds::Play(sound, {.source = source, .alwaysHearable = alwaysHearable});
}

static void DestroyWeakSpots(const Aircraft& aircraft) {
    for (const auto& spot : aircraft.weakSpots)
        if (spot) spot->DestroyWeakSpot(0);
}

// ---- explosion at once

void SimpleDeathHandler::DealDeath(Aircraft* dying, float maximumTilt, int) {
    // Passes ExplodeAtOnce whatever death type the caller asked for. The base call must come
    // first, because the lines below adjust the state of the death that it starts.
    DeathHandler::DealDeath(dying, maximumTilt, DamageInfo::ExplodeAtOnce);
    parallaxModifier = 0;
    if (finalExplosion && !finalExplosion->effectParticleSystems.empty())
        explosionDuration = finalExplosion->effectParticleSystems.front()->duration;
}

void SimpleDeathHandler::PlayExplosionSound() {
    if (!blockExplosionSound) Play(explosionSound, aircraft->object, false);
}

// ---- heavy craft

void JunkerDeathHandler::DealDeath(Aircraft* dying, float maximumTilt, int) {
    // The handler takes over the aircraft's movement: it starts its own updates and stops those of
    // the aircraft.
    aircraft = dying;
    if (auto* carrier = dynamic_cast<SpawningAircraft*>(dying)) carrier->allowSpawning = false;
    SceneObject& body = *dying->object;
    formerSubformation = dying->subFormation;
    UpdateManager::StartUpdatingWhenAvailable(updateListNode);
    if (Ref updates = UpdateManager::Instance()) updates->StopUpdating(dying->updateListNode);
    dying->shootingHandler->ToggleShooting(false, false);
    DestroyWeakSpots(*dying);
    // Read before StandStill, so that the crash starts at the speed of flight. A negative speed
    // counts as 0.
    crashingSpeed = std::max(0.0f, dying->motionHandler->GetSpeed());
    dying->motionHandler->StandStill(true);
    // Detached before angles and scale are read, so that both are free of the formation's
    // transform, as Sink needs them.
    body.SetParent(nullptr, engine::KeepWorld);

    timer = 0;
    crashDownDuration = engine::Random::Play().Float(timeForCrashDownMin, timeForCrashDownMax);
    explosionDuration = 5;
    maxTilt = maximumTilt;
    crashVector = body.Angles();
    startScale = body.LocalScale().x;
    aircraftIsVisible = true;
    // Taken now but activated only when the crash ends, in LateUpdateMe.
    finalExplosion = Take(FXPoolDict::Explosion_Bomber);
    if (finalExplosion) finalExplosion->effectObject->SetLocalScale(5);
    Play(explosionSound, dying->object, true);
    state = CrashState::CRASH_DOWN;
}

// With a crashDownDuration of 2, the explosion starts at 2 seconds, the aircraft is hidden after
// 3.85, and CleanUp follows at 7. The timer runs on the aircraft's own clock and stands still when
// that does.
void JunkerDeathHandler::LateUpdateMe() {
    if (state == CrashState::INACTIVE || !aircraft) return;
    const float deltaTime = aircraft->timeRef->deltaTime;
    timer += deltaTime;
    if (timer >= crashDownDuration + explosionDuration) return CleanUp();
    if (state == CrashState::CRASH_DOWN && timer >= crashDownDuration) {
        state = CrashState::EXPLOSION;
        StopEmissionInAllEffects();
        if (finalExplosion) ActivateEffect(*finalExplosion, aircraft->object, Vec2(0));
    }
    // Sink blends speed and tilt anew at each call, even with a deltaTime of 0, so it must not run
    // while time stands still.
    if (aircraftIsVisible && deltaTime > 0) Sink(deltaTime);
    if (timer > crashDownDuration + 1.85f) HideAircraft();
}

void JunkerDeathHandler::Sink(float deltaTime) {
    static constexpr float finalSpeed = 1.2f, smallest = 0.4f;
    // Covers crash and explosion together and stays below 1. With durations of 2 and 5 seconds it
    // is 0.5 at 3.5 seconds, where the scale is 0.7 of startScale.
    const float progress = timer / (crashDownDuration + explosionDuration);
    SceneObject& body = *aircraft->object;
    // Speed and tilt continue from their values of the last frame, so most of the change comes early.
    crashingSpeed = state == CrashState::EXPLOSION ? finalSpeed : engine::Lerp(crashingSpeed, finalSpeed, progress);
    crashVector.x = engine::LerpAngle(crashVector.x, -maxTilt, progress);
    body.SetLocalScale(startScale * engine::Lerp(1, smallest, progress));
    // Moves along the body's up direction as the last frame left it; the new tilt is set
    // afterwards.
    body.SetPosition(body.Position() + body.Up() * (crashingSpeed * deltaTime));
    body.SetAngles(crashVector);
}

// ---- airships

void ZeppelinDeathHandler::PoolingSetup(Aircraft* dying) {
    DeathHandler::PoolingSetup(dying);
    animator = object->GetInChildren<engine::Animator>(engine::WithInactive);
    // Off until DealDeath, so that the death clip does not play on a living airship.
    if (animator) animator->SetEnabled(false);
}

void ZeppelinDeathHandler::DealDeath(Aircraft* dying, float, int) {
    aircraft = dying;
    formerSubformation = dying->subFormation;
    startScale = dying->object->LocalScale().x;
    state = CrashState::CRASH_DOWN;
    if (animator) {
        // Restarted because a pooled airship can die more than once, and each death needs the clip
        // from its beginning.
        animator->Restart();
        animator->SetEnabled(true);
    }
    dying->shootingHandler->BlockShooting(true);
    dying->object->SetParent(nullptr, engine::KeepWorld);
    DestroyWeakSpots(*dying);
    // Its motion handler stays in charge, so it is set to hover here and not brought to a
    // standstill.
    dying->motionHandler->hover = true;
    Play(SoundFxLabel::ZeppelinCrash, dying->object, false);
}

void ZeppelinDeathHandler::RemoveParts() {
    for (engine::ParticleSystem* effect : object->GetAllInChildren<engine::ParticleSystem>(engine::WithInactive)) effect->Stop(false);
    ShowParts(false);
}

// Shows or hides the turrets, and the fires that belong to the airship.
void ZeppelinDeathHandler::ShowParts(bool visible) {
    // Only the tagged fires are switched off and on; RemoveParts stops the other effects as well.
    for (engine::ParticleSystem* effect : object->GetAllInChildren<engine::ParticleSystem>(engine::WithInactive))
        if (effect->object->tag == "ZeppelinEffectBurningSpot") effect->SetEnabled(visible);
    for (const auto& spot : aircraft->weakSpots)
        if (spot) spot->object->SetActive(visible);
}

void ZeppelinDeathHandler::CleanUp() {
    if (animator) animator->SetEnabled(false);
    // Undoes RemoveParts for the airship's next life. ShowParts reads the aircraft's weak spots,
    // so it runs before the base CleanUp.
    ShowParts(true);
    DeathHandler::CleanUp();
}

void ZeppelinAnimationEventReceiver::OnCreate() {
    // Searches upwards, as the receiver sits with the animator below the handler. If none is
    // found, both events do nothing.
    deathHandler = object->GetInParents<ZeppelinDeathHandler>(engine::WithInactive);
    if (!deathHandler) engine::LogWarning("Zeppelin Death Handler is Missing!! ", *object);
}

void ZeppelinAnimationEventReceiver::DeathEvent() {
    if (deathHandler) deathHandler->RemoveParts();
}

void ZeppelinAnimationEventReceiver::ReparentEvent() {
    if (deathHandler) deathHandler->Reparent();
}

} // namespace Vask
