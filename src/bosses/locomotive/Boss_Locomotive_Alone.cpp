/*
 * Plays the last phase, in which the locomotive fights alone, and then its destruction.
 * Phase3PhaseSetup halts the motion handlers and sends the living wagons to their turret places,
 * after which coroutines move the locomotive frame by frame. Arrive brings it in and lets it be
 * hurt; hovering and ramming then alternate, sharing positionBeforeRamming and the
 * triggerRamAttack request. LocomotiveIsOutOfSteam notices its death and calls ShutDown once. Boom
 * later sets readyToDie and starts StartDestruction, which hands the locomotive back to its motion
 * handler for the crash and sets deathThroesFinished at the end.
 */
#include "bosses/locomotive/Boss_Locomotive.h"

#include "audio/SoundInstance.h"
#include "bosses/common/BossWeapon.h"
#include "bosses/common/Switcher.h"
#include "core/VaskUtil.h"
#include "core/time/Waits.h"
#include "core/types/SoundFxLabel.h"
#include "engine/animation/Animator.h"
#include "engine/particles/ParticleSystem.h"
#include "flow/game/GameController.h"
#include "motion/MotionHandler.h"
#include "motion/motions/FollowSplineMotion.h"
#include "motion/motions/RelativeMotions.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/Weapon.h"
#include "wingmen/FormationTarget.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/BattleArea.h"
#include "world/layers/LayerManager.h"

namespace Vask {

// Headings count from straight up, as the angle taken in Ram shows, so 180 points to the bottom of
// the screen.
static constexpr float noseDown = 180;        // degrees

// ---- the locomotive alone. The functions below move it themselves; only its crash is left to the motion handler

void Boss_Locomotive::Phase3PhaseSetup(BossPhase& phase) {
    destroyedWagonsCount = 0;
    locomotiveLeftScreenState = LeftScreenState::INACTIVE;
    autoAdjustSpeed = leaveFireTrail = skipTrigger = false;
    runWay = nullptr;
    // The timer counts up to the interval, so a start at -1 makes the wait for the first mine a
    // second longer.
    airMineSpawnTimer = -1;
    PurgeAllDebuffs();
    for (const Ref<WeakSpot>& wagon : wagons) wagon->colliderHandler->DisableAllColliders(false);
    for (const Ref<MovingAnchor>& anchor : train) anchor->motionHandler->StandStill(true);
    // Starts at 1 because place 0 is the locomotive's. Wagons beyond the end of p3TurretPositions
    // get no turret place: with five anchors and three positions, only wagons 1 and 2 are sent.
    for (std::size_t i = 1; i < std::min(train.size(), p3TurretPositions.size()); ++i)
        if (train[i]->LivingPart()) Start(TransformLeftOverWagonsToTurrets(train[i], InBattleArea(p3TurretPositions[i])));
    for (const Ref<BossWeapon>& gun : phase.bossWeaponUnits) {
        gun->defaultWeapon()->ResetWeaponAndShoot(false, false);
        gun->shootingHandler->SetStartingTime(0, true);
        // The guns stay hidden behind the two dummies until ExchangeDummyWeapons switches them on.
        gun->object->SetActive(false);
    }
    MoveToPosition({0, BattleArea::Instance()->battleAreaExtendedBounds.Size().y}, {0, -1});
}

// Takes a wagon out of the train and flies it to its place. Keeping the world position prevents a
// jump at the change of parent. With 4 seconds of delay and 4 of flight, the turret is in place
// after 8.
Routine Boss_Locomotive::TransformLeftOverWagonsToTurrets(Ref<MovingAnchor> newTurret, Vec2 turretPosition) {
    constexpr float p3TurretFlyInDelay = 4, p3TurretFlyInDuration = 4;
    newTurret->object->SetParent(BattleArea::Instance()->MissionRelated.Get(), engine::KeepWorld);
    LayerManager::SetSortingLayer(newTurret->anchoredWeakSpot.Get(), LayerManager::GetSortingLayerForALtitude(altitude), RelativeSorting::BOTTOM, true);
    co_await WaitOn(*timeRef, p3TurretFlyInDelay);
    co_await MovePart(newTurret->object, Vec3(turretPosition, 0), p3TurretFlyInDuration);
}

Routine Boss_Locomotive::Arrive() {
    while (Head().Approach(InBattleArea(phase3IntroPosition), phase3IntroSpeed * DeltaTime()) > 0.1f) co_await NextFrame();
    // The events of this clip reach the boss through LocomotiveAnimtionEventHandler.
    HeatItUp();
    co_await WaitOn(*timeRef, phase3IntroDramaticPause);
    // Hover flies to this position, so it must be set even though no ram has happened yet.
    positionBeforeRamming = Head().object->Position();
    phase3Enrage = true;
    coldBoiler.Release();
}

// Flies the locomotive back to where the last ram began. It stays there until the pattern of its guns asks for the next ram.
Routine Boss_Locomotive::Hover() {
    ToggleFireTurretsAiming(true);
    // While this is set, SparesWhomItPasses ignores contacts other than projectiles, so it must be
    // cleared as soon as the flight back ends.
    comesBack = true;
    while (Head().Approach(positionBeforeRamming, 0.5f * phase3RamSpeed * DeltaTime()) >= 0.05f) co_await NextFrame();
    comesBack = false;
    // The exchange uses up the request, so one request gives one ram. A request made during the
    // flight back is kept and ends this loop at its first check.
    for (; !std::exchange(triggerRamAttack, false); co_await NextFrame())
        Head().SetHeading(engine::MoveTowards(Head().Heading(), noseDown, p3TrackingSpeed * DeltaTime()));
}

// Winds up, then dashes in a straight line until the locomotive has left the battle area; Hover
// brings it back from there.
Routine Boss_Locomotive::Ram() {
    constexpr float shake = 0.1f;
    SceneObject& head = *Head().object;
    positionBeforeRamming = head.Position();
    AutoChangeWeaponTargetForCurrentPhaseNow();
    ToggleFireTurretsAiming(false);
    for (const Effect& warning : ramSteamWarning) warning->Restart();
    for (Tween windUp(*timeRef, phase3DelayTillRamming); windUp; co_await windUp.Next()) {
        bossAnimator->speed *= engine::Lerp(1.0f, phase3AnimationSpeedUpFactor, windUp.Part());
        // Tracks the target only for the first part of the wind-up. With 3 seconds of wind-up and
        // 2 of tracking, the heading is fixed for the last second, which leaves players time to
        // get out of the way. At 120 degrees a second, a half turn takes 1.5 seconds.
        if (windUp.Part() * phase3DelayTillRamming < phase3RammingTrackingTime && currentPhaseTarget && currentPhaseTarget->target) {
            const Vec2 way(currentPhaseTarget->target->transform()->Position() - head.Position());
            Head().SetHeading(engine::MoveTowardsAngle(Head().Heading(), engine::SignedAngle({0, 1}, way), p3TrackingSpeed * DeltaTime()));
        }
        // The shake is added to the stored position, not to the current one, so the random offsets
        // cannot add up to a drift.
        head.SetPosition(Vec3(positionBeforeRamming + engine::Random::Play().InsideDisc() * shake, 0));
    }

    FireEngines();
    Voice(SoundFxLabel::BossLokAngryWhistle);
    Voice(SoundFxLabel::BossLokRam);
    // The direction is taken once, before the loop, so the dash cannot curve.
    for (const Vec3 ahead(Vec2(head.Up()), 0); BattleArea::Instance()->IsInsideBattleArea(locomotive->object->Position()); co_await NextFrame())
        head.SetPosition(head.Position() + ahead * (phase3RamSpeed * DeltaTime()));
}

// Returns true if the contact does not count. When the locomotive flies back from a ram, it comes at players from behind, so only
// shots touch it then.
bool Boss_Locomotive::SparesWhomItPasses(const Collider&, const Collider& other) const {
    return comesBack && other.colliderType != ColliderType::PROJECTILE;
}

// Chooses the next sub-phase: hovering and ramming take turns.
BossSubPhase* Boss_Locomotive::Phase3SubPhaseTransition(BossSubPhase& current, SubPhases& subPhases) {
    // Set on leaving sub-phase 1, because the ram is what follows it. The order is thus 0, 1, 2,
    // 1, 2, with the flag true only on the way into 2.
    phase3IsRamming = &current == &subPhases[1];
    steam->emission.rate = startingSteamRate * (phase3IsRamming ? ramSteamRateIncreaseFactor : 1);
    // Once readyToDie is set, the current sub-phase is returned again, so no new ram or hover
    // begins during the destruction.
    return readyToDie ? &current : &subPhases[phase3IsRamming ? 2 : 1];
}

// After a while, drops mines on the players, at shorter and shorter intervals.
void Boss_Locomotive::Enrage() {
    if ((enrageTimer += DeltaTime()) < enrageStartTime) return;
    // Worked out anew at each call, so a wait already under way gets shorter too. With the default
    // values the interval is 3.5 seconds at 13, 2.25 at 19.5, and 1 from 26 on.
    airMineSpawnTiming = engine::Lerp(enrageStartAirmineSpawnTime, enrageEndAirmineSpawnTime, engine::Clamp01((enrageTimer - enrageStartTime) / enrageTime));
    SpawnSingleTargetetdAirMine();
}

void Boss_Locomotive::ExchangeDummyWeapons() {
    // The exchange lets this run once, however often the clip sends its event. A dead locomotive
    // keeps its dummies.
    if (locomotive->isDead || std::exchange(p3ReadyToFire, true)) return;
    fireTurretLeft->SetActive(false);
    fireTurretRight->SetActive(false);
    for (const Ref<BossWeapon>& gun : phases[2].bossWeaponUnits) gun->object->SetActive(true);
    shootingPatternModule.Reset(p3Weapons);
}

void Boss_Locomotive::ToggleFireTurretsAiming(bool enableAiming) {
    // Passes only changes on to the guns; turretsAim remembers the last state.
    if (std::exchange(turretsAim, enableAiming) == enableAiming) return;
    for (const Ref<BossWeapon>& gun : phases[2].bossWeaponUnits) gun->defaultWeapon()->ToggleWeaponMovement(enableAiming);
}

// ---- the locomotive's end

bool Boss_Locomotive::LocomotiveIsOutOfSteam() {
    // This check also starts the shutdown. ShutDown forces the Lasting sub-phase first, so the
    // second condition keeps later calls from repeating it. The result stays false until Boom has
    // run.
    if (locomotive->isDead && phases[2].currentSubPhase->subPhaseID != BossSubPhase::Lasting) ShutDown();
    return readyToDie;
}

void Boss_Locomotive::ShutDown() {
    phases[2].ForcedSubPhaseTransition(BossSubPhase::Lasting);
    phase3Enrage = phase3IsRamming = false;
    DestroyAllActiveAirmines();
    locomotive->colliderHandler->DisableAllColliders(false);
    LayerManager::Move(this, RelativeSorting::BOTTOM, true);
    truce.Protect(WingmanManager::Instance()->GetGoodGuys(false, false));

    for (const Effect& warning : ramSteamWarning) warning->object->SetActive(false);
    const std::vector<Ref<BossWeapon>>& guns = phases[2].bossWeaponUnits;
    // The dummies take over the rotation of the real guns before these are hidden, so the swap
    // does not show. The phase needs at least two guns, the left one first.
    for (std::size_t i = 0; const Ref<SceneObject>& dummy : {fireTurretLeft, fireTurretRight}) {
        dummy->SetActive(true);
        dummy->SetRotation(guns[i++]->defaultWeapon()->object->Rotation());
    }
    for (const Ref<BossWeapon>& gun : guns) {
        gun->object->SetActive(false);
        gun->shootingHandler->BlockShooting(true);
    }
    if (flamethrowerSound) flamethrowerSound->StopSound(true);

    // Wagons that still serve as turrets die with the locomotive.
    for (const Ref<WeakSpot>& turret : wagons)
        if (!turret->isDead) turret->healthHandler->KillIt(nullptr, true);
    HideBossBar();
    GameController::Instance()->activeBattleParticipants->DeRegister(this);
}

// Each call turns and moves the locomotive by one frame's step, so it must be called every frame
// until it returns true.
bool Boss_Locomotive::ArrivalForEnd() {
    constexpr float turnSpeed = 50;
    Head().SetHeading(engine::MoveTowardsAngle(Head().Heading(), noseDown, turnSpeed * DeltaTime()));
    return Head().Approach(InBattleArea(deathSpot), deathTrudgeSpeed * DeltaTime()) < 0.1f && noseDown - Head().Heading() < 1;
}

Routine Boss_Locomotive::ReadyToDie() {
    for (Tween twitching(*timeRef, deathFinalDelay); twitching; co_await twitching.Next()) {
        // One curve drives both animation and steam, so they falter together: a value of 0.5
        // halves both.
        animatorSpeedFactor = deathFinalTwitches.Evaluate(twitching.Part());
        steam->emission.rate = animatorSpeedFactor * startingSteamRate;
    }
}

void Boss_Locomotive::Boom() {
    readyToDie = true;
    // Clears the last value that the twitching left behind.
    animatorSpeedFactor = 1;
    Start(StartDestruction());
}

Routine Boss_Locomotive::StartDestruction() {
    co_await Seconds(1.5);
    // With two shivers, half the animation speed and half the steam remain. Both values are worked
    // out once, so the second shiver does not lower them further; with a single shiver they drop
    // to 0.
    const float left = 1 - 1 / float(finalShiverCount), steamLeft = steam->emission.rate.max * left;
    for (int shiver = 0; shiver < finalShiverCount; ++shiver) co_await ShiverAndSink(left, steamLeft);

    bossAnimator->StopPlayback();
    bossAnimator->SetEnabled(false);
    for (const Effect& explosion : deathInitialExplosions) explosion->object->SetActive(true);
    Voice(SoundFxLabel::BossLokCrash);
    for (const Ref<DestructionComponent>& piece : components) piece->DestroyMe();

    MotionHandler& motion = *Head().motionHandler;
    motion.UnregisterCurrentBaseMotion();
    motion.ImmediateBehaviourChange(std::make_shared<FollowSplineMotion>(
        &Head(), FACING::PATH, 0.0f, GenerateFlightData(crashPath->flightTypeDBItemID, crashPath->flightVariantID, altitude), FollowSplineMotion::Options{}));
    motion.RegisterBehaviour(std::make_shared<RandomHoverMotion>(&Head(), 1.0f));
    // Ends the standstill from Phase3PhaseSetup. It comes after the change of motion, so the
    // locomotive starts straight on the crash path.
    motion.StandStill(false);
    const Vec3 startingScale = Head().object->LocalScale();
    // The time ends the fall, wherever on the path the locomotive is by then. The scale starts
    // from what the shivers have left.
    for (Tween fall(*timeRef, crashDuration); fall; co_await fall.Next()) {
        Head().object->SetLocalScale(engine::Lerp(startingScale, finalScalingBeforeExplosion, fall.Part()));
        motion.baseSpeed = crashingSpeed.Evaluate(fall.Part());
    }

    finalSwitch->Activate();
    if (destructor) DropWreck();
    motion.StandStill(true);
    motion.useRelativeMotion = false;
    fireTrailWeapon->object->SetActive(false);
    idleSound.StopNow();
    angrySound.StopNow();
    deathThroesFinished = true;
}

void Boss_Locomotive::DropWreck() {
    // Placed before it is switched on, so the wreck appears where the locomotive is.
    destructor->object->SetPosition(Head().object->Position());
    destructor->object->SetActive(true);
    destructor->TriggerDestruction();
}

Routine Boss_Locomotive::ShiverAndSink(float animationSpeed, float steamRate) {
    // The shiver moves the locomotive within its anchor, and the sinking scales the anchor, so
    // neither disturbs the other. During a pause the picture must not shake.
    for (Tween shiver(*timeRef, finalShiverPeriodLength); shiver; co_await shiver.Next())
        if (!VaskTime::isPaused) locomotive->object->SetLocalPosition(Vec3(engine::Random::Play().InsideDisc() * finalShiverStrength, 0));
    locomotive->object->SetLocalPosition(Vec3(0));
    steam->emission.rate = steamRate;
    animatorSpeedFactor = animationSpeed;
    // Read anew at each call, so the losses add up: if the curve ends at 1, two shivers take a
    // scale of 1 to 0.9 and then 0.8.
    const Vec3 startingScale = Head().object->LocalScale();
    for (Tween sink(*timeRef, lostHeightDuration); sink; co_await sink.Next())
        Head().object->SetLocalScale(startingScale - lostHeightSmoothCurve.Evaluate(sink.Part()) * lostHeightScalingChange);
}

} // namespace Vask
