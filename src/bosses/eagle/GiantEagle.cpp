/*
 * Supplies the moves that the eagle bosses have in common: head motions, a scream, flying ahead
 * and leaving the screen. The helpers for head and flight do one frame's work, so the caller
 * repeats them, whereas TurnTail is a routine that spreads itself over many frames. The head
 * motions share one speed, which carries over when the motion changes. The scream has to be
 * prepared before a clip sets it off.
 */
#include "bosses/eagle/GiantEagle.h"

#include "audio/Sounds.h"
#include "bosses/common/BossWeapon.h"
#include "core/VaskUtil.h"
#include "core/types/SoundFxLabel.h"
#include "engine/animation/Animator.h"
#include "engine/particles/ParticleSystem.h"
#include "units/aircraft/Aircraft.h"
#include "units/health/DeathHandler.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/WeaponHandler.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/BattleArea.h"

namespace Vask {

FIELDS(GiantEagle, Boss, eagleHead, tail, headResetSpeed, headTargetingSpeed, headPingPongSpeed, headPingPongAngle, eagleScreamTargetingDuration,
       poweringUp, speedLines, spawnUnitIDs, spawnPatterns, p1EnrageStartTime, p1EnrageMaxTime)
METHODS(GiantEagle, EagleScream, Bukawk, EggInTheHole, DelayedStrafing)

void GiantEagle::Spawn(ALTITUDE* spawnAltitude) {
    Boss::Spawn(spawnAltitude);
    bossAnimator->SetEnabled(true);
    PlayIdleSound(SoundFxLabel::BossIdle);
}

void GiantEagle::PrepareScream(const BossPhase& phase) {
    constexpr int screamSlot = 0;
    // EagleScream uses this weapon without a null check, so this must have run before an animation
    // clip calls it.
    eagleScream = phase.WeaponsInSlot(screamSlot).at(0);
    eagleScream->UseTrigger();
    eagleScream->shootingHandler->SetNewActivationDelay(0, true);
}

void GiantEagle::PrepareAdds(int poolCount, bool ignoreForLevelExecution) {
    spawns = SpawnModule(spawnUnitIDs, poolCount, spawnPatterns, timeRef, faction, ignoreForLevelExecution);
    for (Aircraft* add : spawns.GetAllAircrafts()) add->deathHandler->ForceToSimpleExplosion();
}

void GiantEagle::EagleScream() {
    eagleScream->weaponHandler->ResetAllWeaponShootingTimings(false);
    eagleScream->Fire();
    Sounds::Play(SoundFxLabel::BossEagleShot, {.source = eagleHead, .alwaysHearable = true});
}

// ---- the head

void GiantEagle::LookAhead() { eagleHead->SetLocalAngles(Vec3(0)); }

void GiantEagle::MoveHead(int motion) {
    constexpr float acceleration = 700;
    const float step = DeltaTime(), angle = eagleHead->LocalAngles().z;
    const auto turnTo = [&](float newAngle) { eagleHead->SetLocalAngles({0, 0, newAngle}); };
    switch (motion) {
        case LOOK_STRAIGHT:
            // The speed builds up instead of jumping: from 0 to 90 degrees a second takes 90 /
            // 700, about 0.13 seconds.
            headSpeedCurrent = engine::MoveTowards(headSpeedCurrent, headResetSpeed, acceleration * step);
            return turnTo(engine::MoveTowardsAngle(angle, 0, headSpeedCurrent * step));
        case TARGETING:
            // Chooses only when the signal has just changed to TARGETING, so the head stays with
            // one player for as long as the signal lasts.
            if (shootingPatternModule.previousSignal != TARGETING) headTarget = WingmanManager::Instance()->GetRandomPlayerTarget(nullptr);
            if (!headTarget || !headTarget->target) return;
            headSpeedCurrent = engine::MoveTowards(headSpeedCurrent, headTargetingSpeed, acceleration * step);
            VaskUtil::RotateTowards(eagleHead.Get(), headTarget->target->transform()->Position(), headSpeedCurrent, step, 180, 0);
            return;
        case PING_PONG: {
            constexpr float smoothTime = 0.01f, isThere = 1;
            const float side = lookLeft ? -headPingPongAngle : headPingPongAngle;
            // DeltaAngle turns an angle such as 350 into -10, so the head swings through 0 and not
            // the long way round. SmoothDamp keeps its velocity in headSpeedCurrent.
            const float next = engine::SmoothDamp(engine::DeltaAngle(0, angle), side, headSpeedCurrent, smoothTime, headPingPongSpeed, step);
            // Turns back within 1 degree of the side, so from 59 on when it heads for 60.
            // SmoothDamp slows down near its goal, and a test for the exact angle could hold the
            // head there.
            lookLeft ^= std::abs(next - side) <= isThere;
            return turnTo(next);
        }
        default: return;
    }
}

// ---- flying

void GiantEagle::Advance(float speed) { object->SetPosition(object->Position() + object->Up() * (speed * DeltaTime())); }

Routine GiantEagle::TurnTail(float speed) {
    constexpr float halfTurn = 180, turnSpeed = 120, outOfSight = 1;
    const auto turn = [this](float degrees) { object->SetLocalAngles(object->LocalAngles() + Vec3(0, 0, degrees)); };
    for (float angle = 0; angle < halfTurn; co_await NextFrame()) {
        const float next = engine::MoveTowards(angle, halfTurn, turnSpeed * DeltaTime());
        // Adds only this frame's share, so the turn builds on whatever angle the eagle has. The
        // 180 degrees take 1.5 seconds.
        turn(next - std::exchange(angle, next));
    }
    for (; tail->Position().y < BattleArea::Instance()->battleAreaExtendedBounds.Max().y + outOfSight; co_await NextFrame())
        object->SetPosition(object->Position() + Vec3(0, speed * DeltaTime(), 0));
    // Takes the half turn back once the tail is out of sight, so the eagle has its former angle
    // again and nobody sees the jump.
    turn(-halfTurn);
}

} // namespace Vask
