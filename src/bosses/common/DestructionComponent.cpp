/*
 * Takes a piece of a wreck through its end as a state machine. DestroyMe chooses the first state,
 * and Tick then advances it frame by frame, with Fly moving the piece and Burst hiding it. A
 * single timer serves all states: it counts down while the piece waits and up while it flies, so
 * each change of state must leave it at a value that the next state expects.
 */
#include "bosses/common/DestructionComponent.h"

#include "core/time/VaskTime.h"
#include "engine/base/Random.h"
#include "engine/object/Fields.h"
#include "engine/particles/ParticleSystem.h"
#include "world/camera/BattleArea.h"

namespace Vask {

FIELDS(DestructionComponent, Component, countdown, flyingTime, emissionVector, relativeEmission, curveVelocity, rotationSpeed, swingingAmplitude,
       swingingFrequency, shiveringStrength, finalScaleModification, startEffects, flyingEffects, finalEffects)

Vec2 TurnedByDegrees(Vec2 way, float degrees) {
    const float angle = degrees * engine::RadiansPerDegree;
    return way * std::cos(angle) + Vec2(-way.y, way.x) * std::sin(angle);
}

void ShiverInPlace(SceneObject& shivering, float strength, Vec3& previousShiver) {
    if (strength <= 0) return;
    const Vec3 shiver(engine::Random::Play().InsideDisc() * strength, 0);
    shivering.SetLocalPosition(shivering.LocalPosition() + shiver - std::exchange(previousShiver, shiver));
}

static void EffectPlayToggle(const DestructionComponent::Effects& effects, bool play) {
    for (const auto& effect : effects) {
        effect->object->SetActive(play);
        if (play) effect->Play();
    }
}

/// Lets the effects emit particles, or stops them. Returns the longest life of their particles in seconds, or `least` if that is
/// more. Looping effects that go on emitting are left out, because they have no end to wait for.
static float EffectEmissionToggle(const DestructionComponent::Effects& effects, bool emission, float least) {
    for (const auto& effect : effects) {
        effect->emission.enabled = emission;
        if (!emission || !effect->loop) least = std::max(least, effect->startLifetime.max);
    }
    return least;
}

void DestructionComponent::DestroyMe() {
    if (relativeEmission) emissionVector = object->DirectionToWorld(Vec3(emissionVector, 0));
    state = countdown > 0 ? DestructionState::DELAYED : DestructionState::START;
    timer = countdown > 0 ? countdown : flyingTime;
}

void DestructionComponent::Tick() {
    if (VaskTime::isPaused) return;
    const float step = VaskTime::gameplayAndFX.deltaTime;
    switch (state) {
        case DestructionState::INACTIVE: return;
        case DestructionState::DELAYED:
            if ((timer -= step) <= 0) state = DestructionState::START;
            return;
        case DestructionState::START:
            // An expired timer, as DELAYED leaves it, means that the start effects have yet to
            // play.
            if (timer <= 0) {
                EffectPlayToggle(startEffects, true);
                EffectPlayToggle(flyingEffects, true);
                // Waits a quarter of the longest particle life, but 0.1 seconds at least: 2
                // seconds give 0.5, and 0.2 give 0.1. Without the minimum, a piece with no start
                // effects would keep an expired timer and never leave this branch.
                timer = std::max(0.25f * EffectEmissionToggle(startEffects, true, timer), 0.1f);
            } else if ((timer -= step) <= 0) {
                state = DestructionState::Flying;
                timer = 0;
                // The piece leaves its parent here, so that the parent's movement no longer
                // carries it along.
                object->SetParent(BattleArea::Instance()->object, engine::KeepWorld);
            }
            return;
        case DestructionState::Flying: return (timer += step) > flyingTime ? Burst() : Fly(step);
        case DestructionState::FINAL:
            if ((timer -= step) > 0) return;
            state = DestructionState::INACTIVE;
            EffectPlayToggle(flyingEffects, false);
            EffectPlayToggle(finalEffects, false);
            return object->SetActive(false);
    }
}

void DestructionComponent::Fly(float step) {
    object->SetPosition(object->Position() + Vec3(TurnedByDegrees(emissionVector, curveVelocity * step) * step, 0));
    object->SetLocalPosition(object->LocalPosition() + Vec3(swingingAmplitude * std::sin(2 * engine::Pi * swingingFrequency * timer), 0));
    ShiverInPlace(*object, shiveringStrength, previousShiver);
    object->SetLocalAngles(object->LocalAngles() + Vec3(0, 0, rotationSpeed * step));
    const float scale = engine::Lerp(1.0f, finalScaleModification, flyingTime > 0 ? timer / flyingTime : 1);
    // Multiplies by the ratio to the last frame's factor, so that the piece's own scale is kept:
    // going from 0.8 to 0.6 multiplies by 0.75.
    object->SetLocalScale(object->LocalScale() * (scale / std::exchange(currentScaleModification, scale)));
}

// Hides all of the piece but its effects.
void DestructionComponent::Burst() {
    state = DestructionState::FINAL;
    // The inner call runs first and stops the flying effects; its result is the minimum for the
    // outer one. With a timer of 2, flying particles that live 3 seconds and final ones that live
    // 1.5, the wait is 3 seconds.
    timer = EffectEmissionToggle(finalEffects, true, EffectEmissionToggle(flyingEffects, false, timer));
    EffectPlayToggle(finalEffects, true);
    for (engine::Renderer* renderer : object->GetAllInChildren<engine::Renderer>(engine::WithInactive)) {
        const auto holds = [&](const auto& effect) { return renderer->object->IsChildOf(*effect->object); };
        if (std::ranges::none_of(startEffects, holds) && std::ranges::none_of(flyingEffects, holds) && std::ranges::none_of(finalEffects, holds))
            renderer->SetEnabled(false);
    }
}

} // namespace Vask
