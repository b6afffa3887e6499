/*
 * Lets a destroyed boss fall in phases, one frame at a time. Tick hands the moved object to the
 * current phase, which either sets the speed of a flight along a spline or pushes the object
 * itself, and goes on to the next phase when that call returns true. After the last phase, the
 * explosion hides the renderers that Setup collected, and a countdown then switches the object
 * off. Setup must run before TriggerDestruction, because Tick and Follow use the time, altitude
 * and shiver motion that it prepares.
 */
#include "bosses/common/BossShredder.h"

#include "bosses/common/Boss.h"
#include "core/time/Waits.h"
#include "database/levels/FlightPathData.h"
#include "engine/animation/Animator.h"
#include "engine/particles/ParticleSystem.h"
#include "motion/MotionHandler.h"
#include "motion/motions/FollowSplineMotion.h"
#include "motion/motions/RelativeMotions.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/BattleArea.h"

namespace Vask {

FIELDS(ShredderPath, Component, flightTypeDBItemID, flightVariantID)
FIELDS(ShredderPhase, void, duration, motionCurve, flightPath, flightpathShiverStrength, speedVector, alwaysLookInFlightDirection, rotationSpeed,
       radialForce, swingingAmplitude, swingingFrequency, shakingStartAmplitude, shakingEndAmplitude, shakingFrequency, shiveringStrength, effects,
       effectsEmissionFactor, relativeStartingPosition, startingPosition, relativeStartingAngle, startingAngle, finalScale, components)
FIELDS(BossShredder, VaskModularUnit, animator, phases, finalExplosion, movedObject, triggerDestruction)
METHODS(BossShredder, TriggerDestruction)

// ---- a phase

bool ShredderPhase::DestructionInProgress(SceneObject& mainObject, float deltaTime, BossShredder& destructor) {
    if (state == DestructionPhaseState::END) return true;
    // The first call just begins the phase and plays no time. With a duration of 1 and frames of
    // 0.4, the next three calls bring the timer to 0.4, 0.8 and 1.2, and the call after them
    // returns true.
    if (std::exchange(state, DestructionPhaseState::ONGOING_DESTRUCTION) == DestructionPhaseState::START) {
        Begin(mainObject, destructor);
        return false;
    }
    timer += deltaTime;
    // A duration of 0 reads the curves at their end and avoids the division.
    const float progress = duration > 0 ? engine::Clamp01(timer / duration) : 1;
    if (flightPath) destructor.motionHandler->baseSpeed = motionCurve.Evaluate(progress);
    else Push(mainObject, progress, deltaTime);
    // Starts from the present scale, not from the one at the beginning, so the steps build on each
    // other. Progress 1 gives exactly `finalScale`.
    mainObject.SetLocalScale(engine::Lerp(mainObject.LocalScale(), finalScale, progress));
    SetEmission(progress);
    if (timer > duration) state = DestructionPhaseState::END;
    return false;
}

void ShredderPhase::Begin(SceneObject& mainObject, BossShredder& destructor) {
    for (const auto& effect : effects) {
        // Saved in the order of `effects`, before SetEmission overwrites the rates that it works
        // out from these values.
        originalEmissionFactors.push_back(effect->emission.rate.max);
        effect->object->SetActive(true);
        effect->Play();
    }
    SetEmission(0);
    for (const Ref<DestructionComponent>& piece : components) piece->DestroyMe();
    mainObject.SetPosition(relativeStartingPosition ? mainObject.Position() + Vec3(startingPosition, 0)
                                                    : Vec3(startingPosition * Vec2(BattleArea::Instance()->battleAreaBounds.Size()), 0));
    const Vec3 angles = mainObject.Angles();
    mainObject.SetAngles({angles.x, angles.y, startingAngle + (relativeStartingAngle ? 0 : angles.z)});
    // Also called without a path: the motion handler then stands still and leaves the movement to
    // Push.
    destructor.Follow(flightPath.Get(), flightpathShiverStrength);
}

void ShredderPhase::Push(SceneObject& mainObject, float progress, float deltaTime) {
    const float step = deltaTime * motionCurve.Evaluate(progress), turns = timer * 2 * engine::Pi;
    // The turn stays in `speedVector` and adds up: ten frames at 2 degrees bend the course by 20.
    speedVector = TurnedByDegrees(speedVector, radialForce.Evaluate(progress));
    const Vec3 swing(swingingAmplitude * std::sin(swingingFrequency * turns), 0);
    // The swing is an offset from the course, so the last frame's offset is taken back: from 0.3
    // to 0.5, the wreck moves by 0.2.
    mainObject.SetPosition(mainObject.Position() + Vec3(speedVector * step, 0) + swing - std::exchange(previousSwing, swing));
    ShiverInPlace(mainObject, shiveringStrength, previousShiver);
    // The order counts. Looking ahead and shaking both set the angle outright, so the later one
    // wins, and the rotation at the end is added to the result.
    if (alwaysLookInFlightDirection) mainObject.SetAngles({0, 0, engine::SignedAngle({0, 1}, speedVector)});
    if (shakingStartAmplitude > 0 || shakingEndAmplitude > 0)
        mainObject.SetLocalAngles({0, 0, engine::Lerp(shakingStartAmplitude, shakingEndAmplitude, progress) * std::sin(shakingFrequency.Evaluate(progress) * turns)});
    mainObject.SetLocalAngles(mainObject.LocalAngles() + Vec3(0, 0, rotationSpeed * step));
}

void ShredderPhase::SetEmission(float progress) const {
    // Multiplies the saved rates, not the current ones, or the factors would pile up from frame to
    // frame.
    for (std::size_t i = 0; i < effects.size(); ++i) effects[i]->emission.rate = effectsEmissionFactor.Evaluate(progress) * originalEmissionFactors[i];
}

// ---- the whole fall

void BossShredder::Setup(ALTITUDE_ENUM altitudeEnum) {
    constexpr float speed = 8, shiverSpeed = 10;
    Initialize();
    altitude = ALTITUDE::GetAltitudeFromEnum(altitudeEnum);
    timeRef = &VaskTime::gameplayAndFX;
    if (!movedObject) movedObject = object;
    motionHandler->Initialize(this, speed, 1, std::nullopt, false, false, object->IsActive());
    shiver = std::make_shared<ShiverMotion>(this, 0.0f, shiverSpeed);
    motionHandler->RegisterBehaviour(shiver);

    // The final explosion hides these renderers. Pieces that break off, and smoke, are left out, because they disappear by
    // themselves.
    for (engine::Renderer* renderer : object->GetAllInChildren<engine::Renderer>(engine::WithInactive)) graphicalRepresentation.emplace_back(renderer);
    if (finalExplosion) RemoveRenderer(finalExplosion->object);
    for (const ShredderPhase& phase : phases) {
        for (const auto& piece : phase.components) RemoveRenderer(piece->object);
        for (const auto& effect : phase.effects) RemoveRenderer(effect->object);
    }
}

// Works on the list that Setup fills, so a call before Setup has no effect.
void BossShredder::RemoveRenderer(const SceneObject* component) {
    if (component) std::erase_if(graphicalRepresentation, [&](const auto& renderer) { return !renderer || renderer->object->IsChildOf(*component); });
}

void BossShredder::TriggerDestruction() {
    triggerDestruction = true;
    if (animator) Start(StopAnimtator(0.3f));
}

Routine BossShredder::StopAnimtator(float duration) {
    const float speed = animator->speed;
    for (Tween stop(*timeRef, duration); stop && animator; co_await stop.Next()) animator->speed = speed * (1 - stop.Part());
}

void BossShredder::Follow(const ShredderPath* path, float shiverStrength) {
    if (!path) return motionHandler->StandStill(true);
    motionHandler->StandStill(false);
    motionHandler->useRelativeMotion = true;
    motionHandler->UnregisterCurrentBaseMotion();
    motionHandler->ImmediateBehaviourChange(std::make_shared<FollowSplineMotion>(
        this, FACING::PATH, 0.0f, Boss::GenerateFlightData(path->flightTypeDBItemID, path->flightVariantID, altitude), FollowSplineMotion::Options{}));
    shiver->ChangeShiverStrength(shiverStrength, 1);
}

void BossShredder::Tick() {
    if (!triggerDestruction || VaskTime::isPaused) return;
    // Without phases, this is true at once, and the object is switched off without an explosion.
    if (phasePointer == phases.size()) {
        if (timer <= 0) object->SetActive(false);
        timer -= timeRef->deltaTime;
    } else if (phases[phasePointer].DestructionInProgress(*movedObject, timeRef->deltaTime, *this)) {
        if (animator) {
            animator->StopPlayback();
            animator->SetEnabled(false);
        }
        if (++phasePointer == phases.size() && finalExplosion) Explode();
    }
}

void BossShredder::Explode() {
    motionHandler->StandStill(true);
    finalExplosion->object->SetActive(true);
    finalExplosion->Play();
    timer = finalExplosion->duration;
    for (const auto& renderer : graphicalRepresentation)
        if (renderer) renderer->SetEnabled(false);
}

} // namespace Vask
