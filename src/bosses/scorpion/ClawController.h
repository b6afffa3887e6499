#pragma once

#include "audio/HeldSound.h"
#include "engine/object/Routine.h"
#include "units/VaskModularUnit.h"

namespace engine {
class LineRenderer;
class ParticleSystem;
class Renderer;
}

namespace Vask {

enum class SoundFxLabel : std::int32_t;

/// The scorpion's pincers on their chain. They aim at a friendly aircraft, shoot out, haul it in and squeeze it, until they tire
/// or have been hit often enough. Angles are degrees, times seconds, speeds units a second.
class ClawController : public VaskModularUnit, public IHasColliderHandler {
public:
    enum class ClawState : std::uint8_t { INACTIVE, OPENING, TARGETING, DELAY_ATTACK, EXTENDING, CLOSING, RETRACTING, SQUEEZING };

    // ---- its parts
    Ref<SceneObject> clawShoulder;              // turns to aim
    Ref<SceneObject> claw;                      // a child of the shoulder; at 0, 0 when drawn in
    Ref<SceneObject> leftClaw, rightClaw;
    Ref<SceneObject> fixationSpot;              // where an aircraft is caught and held
    Ref<SceneObject> damageColliederHolder;     // its weak spot, where it has one
    Ref<engine::LineRenderer> clawExtension;
    Ref<engine::ParticleSystem> steamEffect, clawEffect, helpCall;
    std::vector<Ref<engine::Renderer>> explosionRenderer;

    // ---- its attack
    float clawOpeningAngleMax = 30;
    float clawOpeningTime = 0.5f, clawTargetingTime = 4, attackDelayTime = 0.333f, clawClosingTime = 0.5f;
    float extensionSpeed = 12, retractionSpeed = 4;
    float squeezingTime = 0.5f;                 // to tighten, and again to loosen
    float squeezingClawOpeningDelta = 6;        // how far past shut the pincers squeeze
    int squeezingCount = 8;

    ClawState state = ClawState::INACTIVE;
    Ref<IHasHealthHandler> captive;

    using VaskModularUnit::Initialize;
    /// `health` is that of its weak spot, or null.
    void Initialize(FACTION side, float squeezeDamage, int hitsToFreeVictim, HealthHandler* health);
    /// Starts an attack, unless one is under way.
    void ClawAttack();
    /// Called when the claw has been destroyed.
    void StopClawAttack();
    /// Grips the captive, or lets it go.
    void ClawVictim(bool release);

    void Tick() override;
    void OnDeactivated() override;
    void CollisionDetected(Collider& ownCollider, Collider& otherCollider) override;

private:
    void Open();
    void Aim();
    void Strike();
    void Extend();
    void Close();
    void Retract();
    void Squeeze();
    void DeactivateClaw();

    void Enter(ClawState next);
    void StartRetracting();
    /// While the claw is out, its weak spot neither hurts nor can be hurt.
    void ShieldWeakSpot(bool shield);
    bool TargetHasChanged();
    bool TargetIsInBattleArea() const;
    void TurnShoulderTo(Vec3 place);
    void ResetClawRotation();
    void ChangeClawOpeningAngle(float newAngle);
    void UpdateArmLength();
    /// Moves the captive by this part of its way to the fixation spot.
    void DrawCaptiveIn(float part);
    Routine ResetClaw();
    HeldSound Play(SoundFxLabel label) const;

    float damagePerSqueeze = 0;
    int bulletCountToFreeVictim = 0;
    Ref<HealthHandler> ownHealth;
    Ref<ColliderHandler> damageColliderHandler;
    std::vector<Ref<engine::Renderer>> activeClawRenderers;
    float clawResetEulerAngle = 0;              // of the shoulder at rest

    float timer = 0;                            // of the state, or of half a squeeze
    float clawOpeningAngleCurrent = 0;
    Ref<FormationTarget> clawTarget;
    Ref<IHasHealthHandler> currentTarget;       // the aircraft behind clawTarget at the last check
    Vec3 targetPosition;
    engine::Block protection;
    engine::Blocks grip;            // of its captive
    engine::Block shelter;          // nothing touches the captive, until a moment after it is free
    float shelterTimer = 0;         // seconds that it still lasts, once the captive is free
    int bulletCounter = 0, squeezeCounter = 0;
    bool squeezeTight = true;
    HeldSound extensionSFX;
};

} // namespace Vask
