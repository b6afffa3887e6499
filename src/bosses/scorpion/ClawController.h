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

/// The scorpion's pincers on their chain. They aim at an aircraft of the squad, shoot out, pull it in and squeeze it a few times,
/// unless enough hits on the pincers free it earlier. Angles are in degrees, times in seconds, speeds in units a second.
class ClawController : public VaskModularUnit, public IHasColliderHandler {
public:
    enum class ClawState : std::uint8_t { INACTIVE, OPENING, TARGETING, DELAY_ATTACK, EXTENDING, CLOSING, RETRACTING, SQUEEZING };

    // ---- its parts
    Ref<SceneObject> clawShoulder;              // turns to aim
    Ref<SceneObject> claw;                      // a child of the shoulder; at 0, 0 when the chain is retracted
    Ref<SceneObject> leftClaw, rightClaw;
    Ref<SceneObject> fixationSpot;              // where an aircraft is caught and held
    Ref<SceneObject> damageColliederHolder;     // never null; carries the claw's weak spot, except on HARD
    Ref<engine::LineRenderer> clawExtension;
    Ref<engine::ParticleSystem> steamEffect, clawEffect, helpCall;
    std::vector<Ref<engine::Renderer>> explosionRenderer;

    // ---- its attack
    float clawOpeningAngleMax = 30;
    float clawOpeningTime = 0.5f, clawTargetingTime = 4, attackDelayTime = 0.333f, clawClosingTime = 0.5f;
    float extensionSpeed = 12, retractionSpeed = 4;
    float squeezingTime = 0.5f;                 // to tighten the grip, and again to loosen it
    float squeezingClawOpeningDelta = 6;        // degrees by which a squeeze turns the pincers beyond shut
    int squeezingCount = 8;

    ClawState state = ClawState::INACTIVE;
    Ref<IHasHealthHandler> captive;

    using VaskModularUnit::Initialize;
    /// `health` is that of the claw's weak spot, or null.
    void Initialize(FACTION side, float squeezeDamage, int hitsToFreeVictim, HealthHandler* health);
    /// Starts an attack, unless one is under way.
    void ClawAttack();
    /// Called when the claw has been destroyed.
    void StopClawAttack();
    /// Grips the captive, or with `release` lets it go.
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
    /// While shielded, the claw's weak spot neither hurts nor can be hurt.
    void ShieldWeakSpot(bool shield);
    bool TargetHasChanged();
    bool TargetIsInBattleArea() const;
    void TurnShoulderTo(Vec3 place);
    void ResetClawRotation();
    void ChangeClawOpeningAngle(float newAngle);
    void UpdateArmLength();
    /// Moves the captive closer to the fixation spot. With `part` 1, it gets there; with 0.5, it goes half the way that is left.
    void DrawCaptiveIn(float part);
    Routine ResetClaw();
    HeldSound Play(SoundFxLabel label) const;

    float damagePerSqueeze = 0;
    int bulletCountToFreeVictim = 0;
    Ref<HealthHandler> ownHealth;
    Ref<ColliderHandler> damageColliderHandler;
    std::vector<Ref<engine::Renderer>> activeClawRenderers;
    float clawResetEulerAngle = 0;              // the shoulder's angle at rest

    float timer = 0;                            // seconds in this state, or since the grip began to tighten or loosen
    float clawOpeningAngleCurrent = 0;
    Ref<FormationTarget> clawTarget;
    Ref<IHasHealthHandler> currentTarget;       // clawTarget's aircraft when the attack began; the claw shoots out at no other
    Vec3 targetPosition;
    engine::Block protection;
    engine::Blocks grip;            // keeps the captive from moving
    engine::Block shelter;          // keeps everything from touching the captive, until a second after it is free
    float shelterTimer = 0;         // seconds until the shelter ends, once the captive is free
    int bulletCounter = 0, squeezeCounter = 0;
    bool squeezeTight = true;
    HeldSound extensionSFX;
};

} // namespace Vask
