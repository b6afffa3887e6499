/*
 * Runs the harrier's phase and the end of the fight. After the take-off, Phase2 repeats one
 * attack: SetHarrierOnTop picks a path and parks the harrier at its start, P2PrepareToAmbush
 * waits, and P2DriveByShooting flies and fires until the harrier has left the view. Rage grows
 * during the flights and sets the speed, the wait and the pace of the lifts through the `Current`
 * fields. The ship moves in a routine of its own beside this. When the harrier's weak spot is
 * dead, P2PhaseEnded clears the battlefield and starts two routines that crash the harrier and
 * remove the wreck.
 */
#include "bosses/carrier/Boss_Carrier.h"

#include "audio/Sounds.h"
#include "bosses/common/BossWeapon.h"
#include "bosses/common/Switcher.h"
#include "core/VaskMath.h"
#include "core/VaskUtil.h"
#include "core/time/Waits.h"
#include "core/types/SoundFxLabel.h"
#include "core/update/UpdateManager.h"
#include "database/levels/FlightPathData.h"
#include "engine/animation/Animator.h"
#include "engine/particles/ParticleSystem.h"
#include "flow/game/GameController.h"
#include "motion/MotionHandler.h"
#include "motion/motions/FollowSplineMotion.h"
#include "motion/motions/RelativeMotions.h"
#include "story/text/Language.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/Weapon.h"
#include "weapons/pool/ProjectilePool.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"
#include "world/layers/LayerManager.h"
#include "world/screen/ScreenEffects.h"

namespace Vask {

// ---- while the level loads

void Boss_Carrier::SetupHarrier() {
    p2HarrierWeakspot = p2HarrierTransform->GetInChildren<WeakSpot>(engine::WithInactive);
    // Each switcher sits on the weak spot of its turbine, so this list leads to the guns as well.
    // Their order in p2turbineWeapons decides later which turbine fires first.
    for (const Ref<Switcher>& death : turbineDeath) {
        auto* turbine = death->object->Get<WeakSpot>();
        turbine->onWeakSpotDestroyed.Add(this, &Boss_Carrier::SpeedUpTurbineWeaponsShooting);
        p2turbineWeapons.emplace_back(turbine->object->GetInChildren<BossWeapon>(engine::WithInactive));
    }
    for (const Ref<WeakSpot>& spot : phases[1].weakSpotList)
        if (spot->isOptional) spot->colliderHandler->SetColliderType(ColliderType::GROUND);
    p2HarrierSplines = SetupSplines(1, &ALTITUDE::HIGH);

    // Without a heart the highlighting stays as it is, and a hit lights up the whole harrier.
    if (harrierHeart) p2HarrierWeakspot->healthHandler->ReinitializeHighlighting({harrierHeart.Get()});
    MotionHandler& motion = *p2HarrierWeakspot->motionHandler;
    motion.RegisterBehaviour(std::make_shared<TiltMotion>(p2HarrierWeakspot.Get(), 1.0f, 30.0f, false, 2.0f));
    // Stays off while the harrier stands on the deck; P2HarrierTakeOff turns it on, and
    // FallingSkies off again.
    motion.useRelativeMotion = false;
}

// ---- the second phase

Routine Boss_Carrier::Phase2() {
    // Starts the clip whose event calls ReadyToDance. The wait below ends only through that call.
    P2PhaseSetup();
    while (!p2HarrierReadyForTakeOff) co_await NextFrame();
    // The harrier must be free of the ship before AvengerAutoPilot moves the ship, or it would be
    // dragged along.
    LeaveTheDeck();
    // Runs beside the take-off, so the ship drifts to its place while the harrier is already
    // flying.
    Start(AvengerAutoPilot());
    co_await P2HarrierTakeOff();
    for (;; co_await NextFrame()) {
        SetHarrierOnTop();
        co_await P2PrepareToAmbush();
        co_await P2DriveByShooting();
    }
}

void Boss_Carrier::P2PhaseSetup() {
    constexpr float move = 0.5f, stay = 4;
    enrage.Reset(p2EnrageStartTime, p2EnrageMaxTime);
    shootingPatternModule.Reset(p2Weapons);
    p2HarrierSpeedCurrent = 0;
    p2PrewarnDurationCurrent = p2PrewarnDurationBase;
    Animate("SheIsTheBoss");
    for (const Ref<engine::Animator>& turbine : turbineAnimator) turbine->SetEnabled(true);
    for (std::size_t i = 0; i < p2turbineWeapons.size(); ++i) {
        // The guns are held until the take-off is over. Their delays are staggered: with the
        // default factor of 1, three turbines get 0, 1 and 2 seconds.
        ShootingHandler& gun = *p2turbineWeapons[i]->shootingHandler;
        gun.ToggleShooting(false, false);
        gun.SetNewActivationDelay(float(i) * p2TurbineStartShootingDelayFactor, true);
    }
    // Shots pass through the harrier until P2HarrierTakeOff has brought it out of the view.
    p2HarrierWeakspot->colliderHandler->DisableAllColliders(false);

    Ref camera = CameraSystem::Instance();
    // The camera needs 0.5 seconds to get there, stays for 4 and needs 0.5 to return. These 5
    // seconds are also how long BlockPlayerTemporarily holds the steering, so a change to one
    // calls for a change to the other.
    camera->Focus(p2HarrierWeakspot->object, move, stay, move, false, {0, -1});
    camera->AddZoomPattern(0.5f, move, stay, move, false);
    Start(BlockPlayerTemporarily());
    BlockWeakspotImmortalityDuringPlayerDeath(false);
    // The lifts that GiveUpDeck has left with one point of health go on launching aircraft, and
    // must not be shot down now.
    for (const Ref<Shaft>& shaft : p1Shafts) shaft->weakSpot->healthHandler->SetImmortal(true);
}

Routine Boss_Carrier::BlockPlayerTemporarily() {
    intermission.HoldSteering();
    co_await WaitOn(*timeRef, 5);
    // If the phase ends before the 5 seconds are over, P2PhaseEnded gives the steering back
    // instead.
    intermission.End();
}

void Boss_Carrier::LeaveTheDeck() {
    // Keeps the place in the world, so the harrier does not jump when it changes its parent.
    p2HarrierTransform->SetParent(BattleArea::Instance()->MissionRelated.Get(), engine::KeepWorld);
    LayerManager::Sort(p2HarrierWeakspot.Get(), LayerManager::GetSortingLayerForALtitude(altitude), false);
}

Routine Boss_Carrier::AvengerAutoPilot() {
    const Vec3 middle = BattleArea::Instance()->object->Position();
    while (glm::distance(Vec2(object->Position()), Vec2(middle)) > 0.1f) {
        // The step is DeltaTime alone, which means one unit per second.
        object->SetPosition(engine::MoveTowards(object->Position(), middle, DeltaTime()));
        co_await NextFrame();
    }
}

Routine Boss_Carrier::P2HarrierTakeOff() {
    constexpr float growth = 0.25f;
    Sounds::Play(SoundFxLabel::BossSpecial, {.source = p2HarrierTransform, .alwaysHearable = true});
    for (; !P2HarrierLeftCamera(); co_await NextFrame()) {
        // The gain per second is twice the top speed, so the harrier reaches it after half a
        // second, whatever its value: with the default of 6, it gains 12 per second.
        p2HarrierSpeedCurrent = engine::MoveTowards(p2HarrierSpeedCurrent, p2HarrierIntroSpeedMax, DeltaTime() * p2HarrierIntroSpeedMax * 2);
        P2DiveMovement(p2HarrierSpeedCurrent);
        p2HarrierTransform->SetLocalScale(engine::MoveTowards(p2HarrierTransform->LocalScale().x, 1.0f, DeltaTime() * growth));
    }
    p2HarrierWeakspot->colliderHandler->EnableAllColliders(false);
    // Growing by 0.25 per second may not be finished when the harrier leaves the view, so the rest
    // is done here, out of sight.
    p2HarrierTransform->SetLocalScale(1);
    p2HarrierSpeedCurrent = p2HarrierSpeedBase;
    MotionHandler& motion = *p2HarrierWeakspot->motionHandler;
    motion.StandStill(false);
    motion.useRelativeMotion = true;
    UpdateManager::StartUpdatingWhenAvailable(motion.updateListNode);
    // Only now do the staggered delays from P2PhaseSetup come into effect.
    for (const Ref<BossWeapon>& turbine : p2turbineWeapons) turbine->shootingHandler->ToggleShooting(true, false);
}

void Boss_Carrier::P2DiveMovement(float speed) {
    p2HarrierTransform->SetPosition(p2HarrierTransform->Position() + p2HarrierTransform->Up() * (speed * DeltaTime()));
}

// Tests the lower, left and right edges, with the radius added so that no part of the harrier is
// still visible. The upper edge is left out: a harrier that waits above the view for its attack
// does not count as gone.
bool Boss_Carrier::P2HarrierLeftCamera() const {
    const engine::Bounds& area = BattleArea::Instance()->battleAreaExtendedBounds;
    const float radius = p2HarrierWeakspot->colliderHandler->Colliders.front()->currentMainColliderRadius;
    const Vec3 place = p2HarrierTransform->Position();
    return place.y < area.Min().y - radius || place.x < area.Min().x - radius || place.x > area.Max().x + radius;
}

// ---- an attack of the harrier

// Chooses the harrier's next flight path, and places the harrier outside the view, in line with the path's start.
void Boss_Carrier::SetHarrierOnTop() {
    constexpr float lead = 7;
    const BossFlight way = VaskUtil::ChooseRandomly(p2HarrierSplines);
    // Without a path the harrier keeps its place and its motion, and no sign appears.
    if (!way) return;
    const FlightPoint& first = way->front();
    // A path whose first point has a loop begins with the samples of the loop, so the direction
    // has to come from these.
    const bool loops = first.totalLoopCount >= 1 && first.toNextLoopPoint.size() > 1;
    const std::vector<Vec2>& samples = loops ? first.toNextLoopPoint : first.toNextPathPoint;
    // Takes two samples to find a direction. With fewer it is zero, and then the harrier waits
    // right at the start of the path and ShowApproach shows nothing.
    const Vec2 direction = samples.size() > 1 ? VaskMath::Normalize(samples[1] - samples[0]) : Vec2(0);
    // Goes back from the start against the direction of flight. For a path that begins at (0, 10)
    // and leads straight down, (0, 10) - (0, -1) * 7 puts the harrier at (0, 17).
    p2HarrierTransform->SetPosition(Vec3(first.position - direction * lead, 0));
    MotionHandler& motion = *p2HarrierWeakspot->motionHandler;
    motion.UnregisterCurrentBaseMotion();
    motion.ImmediateBehaviourChange(std::make_shared<FollowSplineMotion>(p2HarrierWeakspot.Get(), FACING::PATH, 270.0f, way, FollowSplineMotion::Options{}));
    // Holds the harrier at its place, although it already has its new path, until
    // P2PrepareToAmbush lets it go.
    motion.StandStill(true);
    ShowApproach(first.position, direction);
}

void Boss_Carrier::ShowApproach(Vec2 from, Vec2 direction) {
    constexpr float margin = 1.4f;
    if (!approachSign || direction == Vec2(0)) return;
    const engine::Bounds& view = BattleArea::Instance()->battleAreaBounds;
    const Vec2 reach = Vec2(view.extents) - margin, middle(view.center);
    approachSign->SetParent(BattleArea::Instance()->MissionRelated.Get(), engine::KeepWorld);
    // Pulls the sign to the nearest point inside the view, 1.4 units from the edge. If the view
    // reaches 6 units up from the middle at 0, a start at height 10 gives a sign at 4.6.
    approachSign->SetPosition(Vec3(glm::clamp(from, middle - reach, middle + reach), 0));
    // The sign's picture points up at angle 0. A flight straight up gives 90 - 90 = 0 degrees, one
    // straight down -90 - 90 = -180.
    approachSign->SetAngles({0, 0, std::atan2(direction.y, direction.x) * engine::DegreesPerRadian - 90});
    approachSign->SetActive(true);
}

Routine Boss_Carrier::P2PrepareToAmbush() {
    // The lifts keep launching while the harrier is away.
    for (float time = 0; (time += DeltaTime()) < p2PrewarnDurationCurrent; co_await NextFrame()) UpdateTimingsForShafts();
    // Ends the protection that P2DriveByShooting has set at the end of the last attack.
    harrierIsHidden.Release();
    p2HarrierWeakspot->motionHandler->StandStill(false);
    Sounds::Play(SoundFxLabel::BossFirstAppearance, {.source = p2HarrierTransform, .alwaysHearable = true});
    if (!p2Weapons.list) co_return;
    shootingPatternModule.GotoPattern(p2NextShootingPattern);
    // The patterns take turns, one for each attack: with three of them 0, 1, 2 and then 0 again.
    p2NextShootingPattern = (p2NextShootingPattern + 1) % int(p2Weapons.list->shootingPatterns.size());
}

// Checks for the exit after the first frame of flight, not before it.
Routine Boss_Carrier::P2DriveByShooting() {
    do {
        UpdateTimingsForShafts();
        UpdateP2EnrageEffect();
        // The guns follow their pattern only inside the battle area. This is also the moment when
        // the sign has done its work.
        if (BattleArea::Instance()->IsInsideBattleArea(p2HarrierTransform->Position())) {
            if (approachSign) approachSign->SetActive(false);
            UpdateP2Shooting();
        }
        // Set in each frame, so growing rage speeds up the harrier in the middle of its path.
        p2HarrierWeakspot->motionHandler->baseSpeed = p2HarrierSpeedCurrent;
        co_await NextFrame();
    } while (!P2HarrierLeftCamera());
    harrierIsHidden = p2HarrierWeakspot->Hold(Freedom::BE_HURT);
}

void Boss_Carrier::UpdateP2EnrageEffect() {
    // Only P2DriveByShooting calls this, so the seconds of calm and of growing rage pass during
    // flights and not during the waits between them.
    enrage.UpdateEnragedFactor(DeltaTime());
    p2HarrierSpeedCurrent = enrage.Between(p2HarrierSpeedBase, p2HarrierSpeedEnrage);
    p2PrewarnDurationCurrent = enrage.Between(p2PrewarnDurationBase, p2PrewarnDurationEnraged);
    p2ShaftSpawnDurationCurrent = enrage.Between(p2ShaftSpawnDurationBase, p2ShaftSpawnDurationEnraged);
}

void Boss_Carrier::UpdateP2Shooting() {
    // Stores the new state and gets the old one in a single step, so that a signal that lasts for
    // several frames is announced once. For the states no, yes, yes, no, only the second frame
    // shows the message.
    const bool hasWarned = std::exchange(isWarning, shootingPatternModule.Update() && shootingPatternModule.signal == WARNING);
    if (!isWarning || hasWarned) return;
    ScreenEffects::Instance()->ShowWarningMessage(Language::Get("T_WARNING_BOSSHINT_SHORTCIRCUIT"), "", 3, 2, true, true, false);
    rocketLine.Say(false);
}

void Boss_Carrier::UpdateTimingsForShafts() {
    if (p2DisableShafts) return;
    // P2PrepareToAmbush and P2DriveByShooting both come here once per frame, so the timers of the
    // lifts run on through both parts of an attack.
    for (const Ref<Shaft>& shaft : p1Shafts) shaft->UpdateSpawnTimer(DeltaTime(), p2ShaftSpawnDurationCurrent);
}

// The effect adds up: after two destroyed turbines the default factor has shortened the reload
// time to 0.75 * 0.75 = 0.5625 of its first value.
void Boss_Carrier::SpeedUpTurbineWeaponsShooting(bool, DamageInfo*) {
    for (const Ref<BossWeapon>& turbine : p2turbineWeapons) turbine->defaultWeapon()->ModifyReloadTime(p2TurbineKilledShootingSpeedUpFactor, false);
}

// ---- the end

bool Boss_Carrier::P2HarrierDestroyed() { return p2HarrierWeakspot->isDead; }

void Boss_Carrier::P2PhaseEnded() {
    // The harrier can die, or the phase be skipped, while the players' steering is still held or
    // the sign is visible.
    intermission.End();
    if (approachSign) approachSign->SetActive(false);
    for (const FACTION side : {faction, FACTION::ATTACK_ALL}) ProjectilePool::Instance()->ClearScreenOfProjectiles(side);
    GameController::Instance()->activeBattleParticipants->KillAllFlyingEnemiesOnScreen(true, false);
    // Takes down what is left of the weak spots of both phases, such as the lifts and the
    // remaining turbines.
    for (const Ref<WeakSpot>& spot : bossWeakSpotList)
        if (!spot->healthHandler->IsDead()) DestroyWeakSpot(spot.Get());
    SilenceCurrentPhase();
    // Both routines run side by side, and the second one sets the moment at which the wreck
    // disappears.
    Start(FallingSkies());
    Start(DeathOfTheIronLady());
}

// Crashes the harrier on its own ship, which burns and falls behind.
Routine Boss_Carrier::FallingSkies() {
    constexpr float fallSeconds = 3, finalScale = 0.4f, spin = 420, slew = 1.6f;
    SceneObject& harrier = *p2HarrierTransform;
    // Takes the harrier from its flight path, because from here on this routine sets its position
    // and angle itself.
    p2HarrierWeakspot->motionHandler->StandStill(true);
    p2HarrierWeakspot->motionHandler->useRelativeMotion = false;
    co_await WaitOn(*timeRef, 0.5f);
    const Vec3 from = harrier.Position();
    const float angle = harrier.Angles().z, side = from.x > object->Position().x ? 1.0f : -1.0f;
    for (Tween fall(*timeRef, fallSeconds); fall; co_await fall.Next()) {
        const float part = fallDownCurve.Evaluate(fall.Part());
        // The target is read in each frame, so the harrier comes down at the explosion even if
        // that place moves during the fall.
        harrier.SetPosition(engine::Lerp(from, finalExplosion->object->Position(), part));
        harrier.SetLocalScale(engine::Lerp(1.0f, finalScale, part));
        // The spin grows with the square of the time: 420 * 0.25 = 105 degrees after half the
        // fall, 420 at its end. It turns one way or the other depending on the side of the ship
        // from which the harrier falls.
        harrier.SetAngles({0, 0, angle + side * spin * fall.Part() * fall.Part()});
    }
    harrier.SetActive(false);
    finalExplosion->object->SetActive(true);
    finalExplosion->Play();
    breakingUp->Activate();
    CameraSystem::Instance()->AddShakePattern(SHAKE_STRENGTH::STRONG, 1.5f);
    Sounds::Play(SoundFxLabel::BossExplosion, {.source = object, .alwaysHearable = true});
    // Reached 3.5 seconds after the start: half a second of waiting and 3 of falling.
    deathThroesFinished = true;
    co_await WaitOn(*timeRef, 2.5f);
    // The wreck gathers pace over 2.5 seconds, until it falls behind as fast as the level scrolls,
    // and turns slowly meanwhile. The loop has no end of its own.
    for (float pace = 0;; co_await NextFrame()) {
        pace = std::min(1.0f, pace + 0.4f * DeltaTime());
        object->SetPosition(object->Position() - Vec3(0, CameraSystem::Instance()->GetLevelScrollSpeed() * pace * DeltaTime(), 0));
        object->SetAngles(object->Angles() + Vec3(0, 0, slew * pace * DeltaTime()));
    }
}

Routine Boss_Carrier::DeathOfTheIronLady() {
    // Counts from the end of the phase and not from the explosion, so the delay has to include the
    // fall.
    co_await WaitOn(*timeRef, delayTillDeathDespawn);
    p2HarrierTransform->SetActive(false);
    object->SetActive(false);
}

} // namespace Vask
