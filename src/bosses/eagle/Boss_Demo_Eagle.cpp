/*
 * Runs a fight of three phases, each a coroutine that loops once per frame: it raises the enrage
 * factor, advances the gun pattern, obeys the pattern's signal, and then sends waves or flies. The
 * signals steer the head, start the scream and, in the second phase, launch a charge. That phase's
 * script loops without end, and its finish test holds back until a charge is over. After the third
 * phase the lost pilots return and the eagle turns away.
 */
#include "bosses/eagle/Boss_Demo_Eagle.h"

#include "audio/Sounds.h"
#include "core/time/Waits.h"
#include "core/types/SoundFxLabel.h"
#include "engine/particles/ParticleSystem.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/BattleArea.h"

namespace Vask {

FIELDS(Boss_Demo_Eagle, GiantEagle, chargeLane, spawnPoolCount, strafingSpeedUpDuration, p1IntroSpeed, p1IntroPause, p1RestingHeight,
       p1DelayTillFirstSpawn, p1SpawnDurationBase, p1SpawnDurationEnraged, p2EnrageStartTime, p2EnrageMaxTime, p2ChargeResetPosition,
       p2DelayCharge, p2ChargeSpeed, p2EagleChargeHeight, p2SpeedBase, p2SpeedEnraged, p2StrafingHeight, p2StrafingExtend, p2StrafingAmplitude,
       p2StrafingKnots, p3EnrageStartTime, p3EnrageMaxTime, p3SpeedBase, p3SpeedEnraged, p3StrafingHeight, p3StrafingExtend,
       p3StrafingAmplitude, p3StrafingKnots, endPause, endTurnTailDelay)

BossNeeds Boss_Demo_Eagle::Needs() const {
    return {.phases = {{.weakSpots = 1, .slots = {0}, .patterns = true}, {.weakSpots = 1, .patterns = true}, {.weakSpots = 1, .patterns = true}},
            .fields = {"tail", "chargeLane"},
            .clipEvents = {"EagleScream"}};
}

void Boss_Demo_Eagle::GeneratePhases() {
    AddPhase({.script = &Boss_Demo_Eagle::Phase1});
    AddPhase({.script = &Boss_Demo_Eagle::Phase2, .PhaseIsFinished = &Boss_Demo_Eagle::P2WeakspotsDestroyed});
    AddPhase({.script = &Boss_Demo_Eagle::Phase3, .PhaseEnded = &Boss_Demo_Eagle::P3DemoEnd});
}

void Boss_Demo_Eagle::Preload(const BossData& data, const EventData_Boss& bossEventData) {
    GiantEagle::Preload(data, bossEventData);
    PrepareScream(phases[0]);
    PrepareAdds(spawnPoolCount, true);
    p1Weapons = PrepareShootingPatternWeapons(0);
    p2Weapons = PrepareShootingPatternWeapons(1);
    p3Weapons = PrepareShootingPatternWeapons(2);
    // The module starts with the weapons of the first phase. The later phases hand over their own
    // sets with Reset, so all sets must be ready by now.
    shootingPatternModule = ShootingPatternModule(p1Weapons, timeRef);
}

// ---- the eagle calls for help

Routine Boss_Demo_Eagle::Phase1() {
    PlayIdleSound(SoundFxLabel::BossIdle);
    enrage.Reset(p1EnrageStartTime, p1EnrageMaxTime);
    // Lengthens only the wait for the first wave. From 0 the timer goes to -2 with the default
    // delay, so an interval of 8 seconds takes 10 the first time. The flight in and the pause do
    // not count, because the timer is only checked in the loop below.
    spawns.spawnTimer -= p1DelayTillFirstSpawn;
    co_await FlyTo(InBattleArea({0, p1RestingHeight}), p1IntroSpeed);
    co_await WaitOn(*timeRef, p1IntroPause);
    for (; !phases[0].AllWeakspotsDestroyed(); co_await NextFrame()) {
        enrage.UpdateEnragedFactor(DeltaTime());
        shootingPatternModule.Update();
        ProcessShootingPaternSignal();
        spawns.CheckForSpawningAdds(enrage.Between(p1SpawnDurationBase, p1SpawnDurationEnraged));
    }
}

// ---- the eagle charges

Routine Boss_Demo_Eagle::Phase2() {
    enrage.Reset(p2EnrageStartTime, p2EnrageMaxTime);
    shootingPatternModule.Reset(p2Weapons);
    SetupMotionForPhase({InBattleArea({p2StrafingExtend, p2StrafingHeight}), p2StrafingKnots, p2StrafingAmplitude});
    for (;; co_await NextFrame()) {
        enrage.UpdateEnragedFactor(DeltaTime());
        shootingPatternModule.Update();
        const bool charges = ProcessShootingPaternSignal();
        Strafe(enrage.Between(p2SpeedBase, p2SpeedEnraged));
        // The loop stands still until the charge is over: the enrage factor does not grow, the
        // eagle does not strafe, and the guns advance only where FlyAcross fires.
        if (charges) co_await P2EagleCharge();
    }
}

// Flies a charge: down through the screen, across it from one side, and back to the top.
Routine Boss_Demo_Eagle::P2EagleCharge() {
    constexpr float shiver = 0.05f;
    // While this is set, P2WeakspotsDestroyed stays false. The phase therefore cannot end with the
    // eagle turned sideways or off the screen, even if EndCurrentPhase destroys the weak spots
    // meanwhile.
    eagleCharging = true;
    ProtectWeakSpots(true);
    poweringUp->Play();
    chargeLane->SetActive(true);
    // The offsets of the shiver add up and are not taken back, which does no harm because the
    // position is set anew before the flight across. While time stands still, the eagle does too.
    for (Tween warning(*timeRef, p2DelayCharge); warning; co_await warning.Next())
        if (DeltaTime() > 0) object->SetPosition(object->Position() + Vec3(engine::Random::Play().InsideDisc() * shiver, 0));
    chargeLane->SetActive(false);
    Animate("Charge");
    Sounds::Play(SoundFxLabel::BossEagleCry_1, {.source = object});
    speedLines->Play();
    co_await FlyAcross(false);

    const BattleArea& battle = *BattleArea::Instance();
    const bool fromRight = engine::Random::Play().Value() > 0.5f;
    // Turned by 270 degrees from flying down, the eagle flies left, which suits a start at the
    // right edge; 90 degrees suits the left edge. The same value is subtracted after the crossing,
    // so both places must use `turn`.
    const float turn = fromRight ? 270 : 90, outside = 2;
    const float x = fromRight ? battle.battleAreaExtendedBounds.Max().x + outside : battle.battleAreaExtendedBounds.Min().x - outside;
    object->SetLocalAngles(object->LocalAngles() + Vec3(0, 0, turn));
    object->SetPosition({x, battle.battleAreaBounds.center.y + p2EagleChargeHeight, 0});
    LookAhead();
    // Pattern 1 belongs to the flight across. Pattern 0 is chosen again below, before the loop in
    // Phase2 goes on.
    shootingPatternModule.GotoPattern(1);
    chargeLane->SetActive(true);
    co_await WaitOn(*timeRef, p2DelayCharge);
    chargeLane->SetActive(false);
    co_await FlyAcross(true);

    object->SetLocalAngles(object->LocalAngles() - Vec3(0, 0, turn));
    object->SetPosition(Vec3(InBattleArea(p2ChargeResetPosition) + Vec2(battle.battleAreaBounds.center), 0));
    LookAhead();
    Animate("Stop");
    shootingPatternModule.GotoPattern(0);
    strafeRight = engine::Random::Play().Value() > 0.5f;
    poweringUp->Stop();
    speedLines->Stop();
    ProtectWeakSpots(false);
    eagleCharging = false;
}

Routine Boss_Demo_Eagle::FlyAcross(bool fires) {
    // The tail must have been inside once before the flight may end, because the flight across
    // starts outside, where a plain test would stop it in the first frame. Guns fire only from the
    // frame after the tail has entered.
    for (bool hasEntered = false; !hasEntered || IsTailInside(); co_await NextFrame()) {
        if (!hasEntered) {
            hasEntered = IsTailInside();
        } else if (fires) {
            shootingPatternModule.Update();
            // The result is dropped on purpose: a charge signal during the crossing must not start
            // a second charge within the first.
            ProcessShootingPaternSignal();
        }
        Advance(p2ChargeSpeed);
    }
}

// Destroys the weak spots, even during a charge, when shots cannot destroy them. The eagle still flies its charge to the end.
void Boss_Demo_Eagle::EndCurrentPhase() {
    ProtectWeakSpots(false);
    GiantEagle::EndCurrentPhase();
}

bool Boss_Demo_Eagle::IsTailInside() const { return BattleArea::Instance()->IsInsideBattleAreaExtended(tail->Position()); }

void Boss_Demo_Eagle::ProtectWeakSpots(bool protect) {
    for (const Ref<WeakSpot>& spot : CurrentWeakSpots()) spot->healthHandler->keepHealthAtOne = protect;
}

// ---- the eagle gets away

Routine Boss_Demo_Eagle::Phase3() {
    enrage.Reset(p3EnrageStartTime, p3EnrageMaxTime);
    shootingPatternModule.Reset(p3Weapons);
    SetupMotionForPhase({InBattleArea({p3StrafingExtend, p3StrafingHeight}), p3StrafingKnots, p3StrafingAmplitude});
    for (; !phases[2].AllWeakspotsDestroyed(); co_await NextFrame()) {
        enrage.UpdateEnragedFactor(DeltaTime());
        shootingPatternModule.Update();
        ProcessShootingPaternSignal();
        Strafe(enrage.Between(p3SpeedBase, p3SpeedEnraged));
    }
}

// Brings back the pilots that were shot down.
void Boss_Demo_Eagle::P3DemoEnd() {
    constexpr int atItsPlace = -1;
    Ref squad = WingmanManager::Instance();
    // Goes through a copy, so that the loop stays valid even if the squad's own list changes while
    // pilots return.
    for (const Ref<Wingman>& dead : std::vector(squad->deadWingmanAircrafts)) {
        Wingman* returning = dead ? squad->SpawnWingman(dead->wingmanName, atItsPlace, true, false) : nullptr;
        if (returning && !returning->isPlayer) returning->ReviveThisWingman(false);         // SpawnWingman revives players itself
    }
    // This function is no coroutine and cannot wait, so the rest of the ending runs as a routine
    // of its own.
    Start(EndSequence());
}

Routine Boss_Demo_Eagle::EndSequence() {
    const float startX = object->Position().x;
    for (Tween glide(*timeRef, endPause); glide; co_await glide.Next()) {
        MoveHead(LOOK_STRAIGHT);
        // Only x changes, towards the middle: from a start at 6, the eagle is at 3 when half of
        // the pause has passed.
        object->SetPosition({engine::Lerp(startX, 0.0f, glide.Part()), object->Position().y, 0});
    }
    Animate("HearMeScream");
    co_await WaitOn(*timeRef, endTurnTailDelay);
    co_await TurnTail(p2ChargeSpeed);
    idleSound.End(object);
}

// ---- in every phase

bool Boss_Demo_Eagle::ProcessShootingPaternSignal() {
    const int signal = shootingPatternModule.signal;
    if (signal != SCREAM) MoveHead(signal);
    if (shootingPatternModule.SignalBegan(SCREAM)) {
        Animate("HearMeScream");
        eagleScreamTargetingTimer = eagleScreamTargetingDuration;
    }
    // The timer runs down only while the scream is signalled. With a duration of 1 second and
    // frames of 0.25, the head is held straight for three frames; after that, it gets no more
    // orders until the signal changes.
    if (signal == SCREAM && (eagleScreamTargetingTimer -= DeltaTime()) > 0) MoveHead(LOOK_STRAIGHT);
    return shootingPatternModule.SignalBegan(CHARGE);
}

void Boss_Demo_Eagle::SetupMotionForPhase(const Lane& lane) {
    current = lane;
    strafeRight = engine::Random::Play().Value() >= 0.5f;
    strafingSpeedUpTimer = 0;
}

// Flies left or right for one frame. At first the eagle speeds up to `speed`. After that, a new value of `speed` has no effect
// until the eagle has been stopped and speeds up again.
void Boss_Demo_Eagle::Strafe(float speed) {
    if (strafingSpeedUpTimer < strafingSpeedUpDuration) {
        strafingSpeedUpTimer += DeltaTime();
        // With a speed of 3 and a duration of 1, the limit is 1.5 after half a second. The clamp
        // keeps the last step, which may run past the duration, from exceeding `speed`.
        strafingSpeedCurrentMax = speed * engine::Clamp01(strafingSpeedUpTimer / strafingSpeedUpDuration);
    }
    strafeRight = Strafing(object, strafeRight, strafingSpeedCurrent, strafingSpeedCurrentMax, current.extent.x, current.extent.y, current.knots,
                           float(current.amplitude));
}

Routine Boss_Demo_Eagle::DelayedStrafingActivation() {
    co_await WaitOn(*timeRef, 2);
    // Both are needed: the speed at 0 stops the eagle, and the timer at 0 makes Strafe raise the
    // limit again from the start.
    strafingSpeedCurrent = strafingSpeedUpTimer = 0;
}

} // namespace Vask
