/*
 * Runs the claw's attack as a state machine that Tick moves on by a frame: open, aim, wait, shoot
 * out, shut, pull back, and squeeze what was caught. The steps share one timer, which Enter clears
 * at each change of state. CollisionDetected works in from outside: it sets the captive, which
 * cuts Extend short, and counts the hits that free it. Attacks finish in DeactivateClaw, which
 * lets the captive go and ends the weak spot's protection. Initialize has to come before the first
 * attack.
 */
#include "bosses/scorpion/ClawController.h"

#include "audio/Sounds.h"
#include "bosses/common/Boss.h"
#include "core/VaskUtil.h"
#include "core/time/VaskTime.h"
#include "core/types/SoundFxLabel.h"
#include "engine/draw/LineRenderer.h"
#include "engine/particles/ParticleSystem.h"
#include "motion/MotionHandler.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "weapons/beams/Flamethrower.h"
#include "weapons/beams/LaserBeam.h"
#include "weapons/beams/RingShot.h"
#include "wingmen/DodgeAbility.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"
#include "world/layers/LayerManager.h"

namespace Vask {

FIELDS(ClawController, VaskModularUnit, clawShoulder, claw, leftClaw, rightClaw, fixationSpot, damageColliederHolder, clawExtension,
       steamEffect, clawEffect, helpCall, explosionRenderer, clawOpeningAngleMax, clawOpeningTime, clawTargetingTime, attackDelayTime,
       clawClosingTime, extensionSpeed, retractionSpeed, squeezingTime, squeezingClawOpeningDelta, squeezingCount)

static constexpr float clawIsThere = 0.001f;        // distance in units at which the claw has arrived

// ---- called by the scorpion

void ClawController::Initialize(FACTION side, float squeezeDamage, int hitsToFreeVictim, HealthHandler* health) {
    constexpr float catchingRadius = 0.8f;
    Initialize();
    faction = side;
    altitude = CameraSystem::Instance()->currentAltitude;
    timeRef = &VaskTime::gameplayAndFX;
    damagePerSqueeze = squeezeDamage;
    bulletCountToFreeVictim = hitsToFreeVictim;
    ownHealth = health;
    damageColliderHandler = damageColliederHolder->Get<ColliderHandler>();
    for (engine::Renderer* renderer : claw->GetAllInChildren<engine::Renderer>(engine::WithInactive)) activeClawRenderers.emplace_back(renderer);
    // ResetClawRotation turns the shoulder back to this angle, so it has to be read before an
    // attack moves the shoulder.
    clawResetEulerAngle = clawShoulder->LocalAngles().z;

    colliderHandler = fixationSpot->GetOrAdd<ColliderHandler>();
    colliderHandler->InitializeSimpleCollider(ColliderType::AIRCRAFT, catchingRadius, this, fixationSpot.Get());
    colliderHandler->DisableAllColliders(true);
}

// Attacks a computer pilot, or a player if there is none.
void ClawController::ClawAttack() {
    if (state != ClawState::INACTIVE) return;
    Ref squad = WingmanManager::Instance();
    clawTarget = squad->GetAllActiveWingmen(false).empty() ? squad->GetRandomPlayerTarget(nullptr) : squad->GetRandomNpcWingmanTarget();
    // The aircraft is remembered apart from clawTarget, whose own target may change while the claw
    // aims. Strike compares the two and calls the attack off if they differ.
    currentTarget = clawTarget ? clawTarget->target : nullptr;
    if (!currentTarget) return;

    Enter(ClawState::OPENING);
    if (currentTarget->altitude) altitude = currentTarget->altitude;
    std::vector<engine::Renderer*> lifted;
    for (const auto* renderers : {&activeClawRenderers, &explosionRenderer})
        for (const Ref<engine::Renderer>& renderer : *renderers)
            if (renderer) lifted.push_back(renderer.Get());
    LayerManager::SetSortingLayer(lifted, LayerManager::GetSortingLayerForALtitude(altitude), RelativeSorting::TOP);
    Play(SoundFxLabel::BossScorpionClawOpen);
}

void ClawController::StopClawAttack() {
    // This has to be read before DeactivateClaw, which sets INACTIVE. A claw that is out still has
    // to come home, and Retract brings it back without a captive; in the other states the attack
    // ends at once.
    const bool isOut = state == ClawState::EXTENDING || state == ClawState::CLOSING || state == ClawState::RETRACTING;
    extensionSFX.StopNow();
    clawEffect->Stop();
    DeactivateClaw();
    if (isOut) Enter(ClawState::RETRACTING);
}

void ClawController::ClawVictim(bool release) {
    // Without a captive nothing happens, so DeactivateClaw can call this at any time without
    // restarting the shelter's second.
    if (!captive) return;
    if (captive->motionHandler) captive->motionHandler->useRelativeMotion = release;
    grip.clear();
    if (release) {
        captive = nullptr;
        shelterTimer = 1;           // because the captive is still beside the scorpion, whose touch is deadly
        return;
    }
    for (Freedom freedom : {Freedom::MOVE, Freedom::DODGE}) grip.push_back(captive->rootUnit->Hold(freedom));
    shelter = captive->rootUnit->Hold(Freedom::BE_TOUCHED);
}

void ClawController::OnDeactivated() {
    ClawVictim(true);
    // ClawVictim leaves the shelter in place for another second, which Tick counts down. Here it
    // ends immediately.
    shelter.Release();
    extensionSFX.StopNow();
    VaskModularUnit::OnDeactivated();
}

void ClawController::CollisionDetected(Collider&, Collider& otherCollider) {
    const Ref<VaskModularUnit> other = otherCollider.colliderHandler->colliderObject->rootUnit;
    if (const auto shot = other.As<Projectile>()) {
        // Hits count whatever the state, but Extend sets the counter to 0 when the pincers begin
        // to close, so earlier hits don't help a captive. The three kinds of shot named below
        // count too, and merely skip the impact.
        ++bulletCounter;
        if (!shot.As<Flamethrower>() && !shot.As<LaserBeam>() && !shot.As<RingShot>()) shot->SimulateImpact();
    }
    const bool catches = !captive && (state == ClawState::EXTENDING || state == ClawState::CLOSING);
    const Ref<IHasHealthHandler> touched = other.As<IHasHealthHandler>();
    if (!catches || !touched || !clawTarget || touched != clawTarget->target) return;
    captive = touched;
    ClawVictim(false);
}

// ---- an attack, step by step

void ClawController::Tick() {
    if (VaskTime::isPaused) return;
    if (captive && captive->healthHandler->IsDead()) ClawVictim(true);
    if (!captive && (shelterTimer -= timeRef->deltaTime) <= 0) shelter.Release();
    timer += timeRef->deltaTime;
    switch (state) {
        case ClawState::INACTIVE: return ResetClawRotation();
        case ClawState::OPENING: return Open();
        case ClawState::TARGETING: return Aim();
        case ClawState::DELAY_ATTACK: return Strike();
        case ClawState::EXTENDING: return Extend();
        case ClawState::CLOSING: return Close();
        case ClawState::RETRACTING: return Retract();
        case ClawState::SQUEEZING: return Squeeze();
    }
}

void ClawController::Open() {
    ChangeClawOpeningAngle(clawOpeningAngleMax * engine::Clamp01(timer / clawOpeningTime));
    if (timer >= clawOpeningTime) Enter(ClawState::TARGETING);
}

void ClawController::Aim() {
    // The target is followed only in this state. Extend and Close use the last position, so the
    // aircraft can still get away during the delay and while the claw is on its way.
    if (clawTarget && clawTarget->target) targetPosition = clawTarget->target->transform()->Position();
    TurnShoulderTo(targetPosition);
    if (timer >= clawTargetingTime) Enter(ClawState::DELAY_ATTACK);
}

void ClawController::Strike() {
    if (timer < attackDelayTime) return;
    // The order matters: TargetIsInBattleArea finds out whether clawTarget is null, and
    // TargetHasChanged dereferences it.
    if (!TargetIsInBattleArea() || TargetHasChanged()) {
        DeactivateClaw();
        Start(ResetClaw());
        return;
    }
    Enter(ClawState::EXTENDING);
    colliderHandler->EnableAllColliders(false);
    ShieldWeakSpot(true);
    steamEffect->Play();
    extensionSFX = Play(SoundFxLabel::BossScorpionClawExtend);
}

void ClawController::Extend() {
    TurnShoulderTo(targetPosition);
    // This is reckoned in world space and after the turn, since the claw is the shoulder's child
    // and moves with it. At 12 units a second, a frame of 1/60 second brings it 0.2 units closer.
    const Vec2 place = engine::MoveTowards(Vec2(claw->Position()), Vec2(targetPosition), extensionSpeed * timeRef->deltaTime);
    claw->SetPosition(Vec3(place, claw->Position().z));
    UpdateArmLength();
    if (captive || glm::distance(place, Vec2(targetPosition)) <= clawIsThere) {
        Enter(ClawState::CLOSING);
        bulletCounter = 0;
        extensionSFX.StopNow();
        Play(SoundFxLabel::BossScorpionClawClose);
    } else if (!TargetIsInBattleArea()) {
        StartRetracting();
        Start(ResetClaw());
    }
}

void ClawController::Close() {
    const float part = engine::Clamp01(timer / clawClosingTime);
    TurnShoulderTo(targetPosition);
    ChangeClawOpeningAngle(clawOpeningAngleMax * (1 - part));
    if (captive) helpCall->Play();
    // Each frame takes a share of the distance that is left, and the share grows to 1, so the
    // captive is on the fixation spot when the pincers are shut.
    DrawCaptiveIn(part);
    if (timer >= clawClosingTime) StartRetracting();
}

void ClawController::Retract() {
    // Local space this time: 0, 0 is the retracted place whichever way the shoulder points. From 6
    // units out, the default speed of 4 needs 1.5 seconds.
    const Vec2 place = engine::MoveTowards(Vec2(claw->LocalPosition()), Vec2(0), retractionSpeed * timeRef->deltaTime);
    claw->SetLocalPosition(Vec3(place, 0));
    DrawCaptiveIn(1);
    UpdateArmLength();
    if (glm::length(place) > clawIsThere) return;

    extensionSFX.StopNow();
    // Hits taken while closing and retracting already count, so a captive can get free before the
    // first squeeze.
    if (!captive || bulletCounter >= bulletCountToFreeVictim) return DeactivateClaw();
    Enter(ClawState::SQUEEZING);
    squeezeCounter = 0;
    squeezeTight = true;
    clawEffect->Play();
    Play(SoundFxLabel::BossScorpionClawClose);
}

void ClawController::Squeeze() {
    const float part = engine::Clamp01(timer / squeezingTime);
    ResetClawRotation();
    // The angle goes from 0 to -6 degrees while the grip tightens and back to 0 while it loosens.
    // Damage is dealt at the end of the tightening, and the squeeze is counted at the end of the
    // loosening. With the defaults, 8 squeezes of two half seconds last about 8 seconds.
    ChangeClawOpeningAngle(-squeezingClawOpeningDelta * (squeezeTight ? part : 1 - part));
    if (timer >= squeezingTime) {
        if (!squeezeTight) ++squeezeCounter;
        else if (captive) captive->healthHandler->DealDamage(damagePerSqueeze, nullptr, false);
        Play(squeezeTight ? SoundFxLabel::BossScorpionClawOpen : SoundFxLabel::BossScorpionClawClose);
        squeezeTight = !squeezeTight;
        timer = 0;
    }
    // The squeeze above may have been deadly, and a dead captive is let go before the next line
    // would move it.
    if (captive && captive->healthHandler->IsDead()) ClawVictim(true);
    DrawCaptiveIn(1);
    if (captive && bulletCounter < bulletCountToFreeVictim && squeezeCounter < squeezingCount) return;

    for (const auto& effect : {clawEffect, helpCall}) {
        effect->Stop();
        effect->Clear();
    }
    DeactivateClaw();
}

void ClawController::DeactivateClaw() {
    // The claw's position is left alone, so a caller whose chain is still out has to enter
    // RETRACTING afterwards, as StopClawAttack does.
    Enter(ClawState::INACTIVE);
    ClawVictim(true);
    colliderHandler->DisableAllColliders(false);
    ShieldWeakSpot(false);
    helpCall->Stop();
}

// ---- helpers of the steps above

void ClawController::Enter(ClawState next) {
    state = next;
    timer = 0;
}

void ClawController::StartRetracting() {
    Enter(ClawState::RETRACTING);
    extensionSFX.StopNow();
    extensionSFX = Play(SoundFxLabel::BossScorpionClawExtend);
}

void ClawController::ShieldWeakSpot(bool shield) {
    if (ownHealth) protection = shield ? engine::Block(ownHealth->immortality) : engine::Block();
    if (!damageColliderHandler) return;
    if (shield) return damageColliderHandler->DisableAllColliders(false);
    // Once the weak spot is dead its collider stays off, even though StopClawAttack passes through
    // here after the claw's destruction.
    if (!ownHealth || ownHealth->IsDead()) return;
    const Ref<WeakSpot> spot = damageColliderHandler->colliderObject.As<WeakSpot>();
    spot->unit.As<Boss>()->GiveTimeToLeave(spot.Get());
    damageColliderHandler->EnableAllColliders(false);
}

bool ClawController::TargetHasChanged() {
    const Ref<IHasHealthHandler> former = std::exchange(currentTarget, clawTarget->target);
    return former && former != currentTarget;
}

bool ClawController::TargetIsInBattleArea() const {
    return clawTarget && clawTarget->target && BattleArea::Instance()->IsInsideBattleArea(clawTarget->target->transform()->Position());
}

void ClawController::TurnShoulderTo(Vec3 place) { VaskUtil::RotateTowards(clawShoulder.Get(), place, 360, timeRef->deltaTime, 180, 180); }

void ClawController::ResetClawRotation() {
    clawShoulder->SetLocalAngles({0, 0, engine::MoveTowardsAngle(clawShoulder->LocalAngles().z, clawResetEulerAngle, 120 * timeRef->deltaTime)});
}

void ClawController::ChangeClawOpeningAngle(float newAngle) {
    // Only the difference is added, mirrored for the two sides, so both pincers keep their own
    // rest angles. Going from 30 to 15 turns the left one by -15 and the right one by 15. A pincer
    // turned elsewhere would no longer agree with clawOpeningAngleCurrent.
    const Vec3 turn(0, 0, newAngle - std::exchange(clawOpeningAngleCurrent, newAngle));
    leftClaw->SetLocalAngles(leftClaw->LocalAngles() + turn);
    rightClaw->SetLocalAngles(rightClaw->LocalAngles() - turn);
}

void ClawController::UpdateArmLength() { clawExtension->SetPoint(1, claw->LocalPosition()); }

void ClawController::DrawCaptiveIn(float part) {
    if (!captive) return;
    const Vec3 from = captive->transform()->Position();
    captive->transform()->SetPosition(Vec3(glm::mix(Vec2(from), Vec2(fixationSpot->Position()), part), from.z));
}

// Closes the pincers, unless the next attack opens them again meanwhile.
Routine ClawController::ResetClaw() {
    // The factor is applied to the angle that is left, not to the one at the start, so the pincers
    // shut faster than evenly. With frames of 0.1 seconds, 30 degrees become 28.5, then 25.65, and
    // exactly 0 when the two seconds are over. In a pause, continue still reaches the co_await, so
    // the routine keeps waiting frame by frame.
    for (float left = 2; clawOpeningAngleCurrent > 0 && state != ClawState::OPENING; co_await NextFrame()) {
        if (VaskTime::isPaused) continue;
        left -= timeRef->deltaTime;
        ChangeClawOpeningAngle(clawOpeningAngleCurrent * engine::Clamp01(left * 0.5f));
    }
}

HeldSound ClawController::Play(SoundFxLabel label) const { return Sounds::Play(label, {.source = claw}); }

} // namespace Vask
