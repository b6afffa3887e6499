/*
 * Drives a boss that loses its gun hand and claw, then its tail, then its head, one phase after
 * the other. Each phase's setup picks its weak spots and weapons, sends the scorpion to its
 * fighting height and loads a set of shooting patterns. The phase's action then runs every frame:
 * it moves, aims, and turns the patterns' signals into mandible swings and new targets. Poison
 * trail, coughing and claw are controlled by flags and run from Tick, so they can outlast the
 * phase that switched them on. ScorpionDeath clears these flags and starts the crash.
 */
#include "bosses/scorpion/Boss_Scorpion.h"

#include "audio/SoundFxHandler.h"
#include "audio/Sounds.h"
#include "bosses/common/BossWeapon.h"
#include "bosses/common/Switcher.h"
#include "bosses/scorpion/ClawController.h"
#include "core/VaskUtil.h"
#include "core/time/Waits.h"
#include "core/types/SoundFxLabel.h"
#include "engine/animation/Animator.h"
#include "engine/particles/ParticleSystem.h"
#include "story/cutscenes/CinematicBarsController.h"
#include "story/text/Strings.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/Weapon.h"
#include "weapons/guns/WeaponHandler.h"
#include "weapons/missiles/BossMissiles.h"
#include "weapons/pool/ProjectilePool.h"
#include "weapons/shots/DamagingArea.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/ALTITUDE.h"

namespace Vask {

// The names that Needs lists under .fields all come from this list.
FIELDS(Boss_Scorpion, Boss, mandibleLeftAnchor, mandibleRightAnchor, mandibleMaxAngle, mandibleRotationSpeed, poisonTrailSpawnDelay,
       coughingChance, coughingDelayMin, coughingDelayMax, clawDestruction, gunHandDestruction, tailDestruction, deathSwitch,
       p1Height, p1Extent, p1StrafingSpeedBase, p1StrafingSpeedEnraged, p1EnrageStartTime, p1EnrageMaxTime, p1EnrageFactor,
       clawController, p1ClawAttackWaitingPeriod, p1DamagePerClawSqueeze, p1BulletCountToFreeVictim,
       p2Height, p2Extent, p2StrafingSpeedBase, p2StrafingSpeedEnraged, p2EnrageStartTime, p2EnrageMaxTime, p2EnrageFactor,
       p2SinusBows, p2SinusAmplitudeBase, p2SinusAmplitudeEnraged, tailAnimator, tailWeapon, tailRotationSpeed,
       p3Height, p3StrafingSpeedBase, p3DelayBetweenRocketStarts, p3RocketStartsTillRadiusDecrease, p3PoisonBreathTriggerRadius,
       poisonBreathWarning)

// The weapon slot that holds the poison trail in phase 1, the tail gun in phase 2, and the poison breath in phase 3.
static constexpr int scorpionSpecialSlot = 1;
// In the last phase's list, guns 3 to 8 are the rockets, and 9 and 10 are the two clouds.
// Reordering the guns there means changing these numbers.
static constexpr int firstPoisonRocket = 3, leftPoisonCloud = 9, rightPoisonCloud = 10;        // indices of the last phase's guns

// States what the setups below take for granted. On HARD, the claw has no weak spot, so the first
// phase needs one instead of two. The last phase reads guns up to index 10 and therefore needs 11.
BossNeeds Boss_Scorpion::Needs() const {
    return {.phases = {{.weakSpots = currentGameDifficulty == GameDifficulty::HARD ? 1 : 2, .slots = {scorpionSpecialSlot}, .patterns = true},
                       {.weakSpots = 1, .slots = {scorpionSpecialSlot}, .patterns = true},
                       {.weakSpots = 1, .guns = rightPoisonCloud + 1, .slots = {scorpionSpecialSlot}, .patterns = true}},
            .fields = {"mandibleLeftAnchor", "mandibleRightAnchor", "clawController", "tailAnimator", "tailWeapon", "clawDestruction",
                       "gunHandDestruction", "tailDestruction"},
            .clipEvents = {"LaunchPoisonRockets", "EnableTailGun"}};
}

// In each phase, the scorpion first walks to where it fights, and then attacks until the phase is over.
void Boss_Scorpion::GeneratePhases() {
    // The walk uses the goal that SetOffTo stores during the setup, so each setup has to call it.
    // The attack actions always return false and leave the end of the phase to other checks.
    const auto add = [this](BossCall<void, BossPhase&> setup, BossStep action, BossCall<bool> isFinished) {
        AddPhase({.PhaseSetup = std::move(setup),
                  .subPhases = {{BossSubPhase::Lasting, &Boss::MovementAction, std::move(action)}},
                  .SubPhaseTransition = &Boss_Scorpion::GoToLastSubPhaseTransition,
                  .PhaseIsFinished = std::move(isFinished)});
    };
    add(&Boss_Scorpion::P1PhaseSetup, &Boss_Scorpion::P1Action, &Boss_Scorpion::P1FinishCheck);
    add(&Boss_Scorpion::P2PhaseSetup, &Boss_Scorpion::P2Action, &Boss_Scorpion::P2FinishCheck);
    // The empty last argument means that this phase brings no finish check of its own. P3Action
    // therefore tests for itself whether the head is dead.
    add(&Boss_Scorpion::P3PhaseSetup, &Boss_Scorpion::P3Action, {});
}

void Boss_Scorpion::Preload(const BossData& data, const EventData_Boss& bossEventData) {
    Boss::Preload(data, bossEventData);
    const auto& hands = phases[0].weakSpotList;
    // The second weak spot belongs to the claw. On HARD it doesn't exist, and the controller gets
    // null instead of a health handler.
    clawController->Initialize(faction, p1DamagePerClawSqueeze, p1BulletCountToFreeVictim, hands.size() > 1 ? hands[1]->healthHandler.Get() : nullptr);
    taunt = BossLine(CharacterIdentity::BOSS_AXIS_GIFTMISCHER, {.textMakro = std::string(Strings::T_CAMPAIGN_ALLIES_04_05_TEXT_06),
                                                                .duration = 8,
                                                                .entryPosition = DialogueBoxDirection::BOTTOM,
                                                                .portraitPos = PortraitPosition::RIGHT,
                                                                .showSpeakerFx = false});
    p1Weapons = PrepareShootingPatternWeapons(0);
    p2Weapons = PrepareShootingPatternWeapons(1);
    p3Weapons = PrepareShootingPatternWeapons(2);
    // Starts out with the first phase's weapons, which is why P1PhaseSetup, unlike the later
    // setups, doesn't reset the module.
    shootingPatternModule = ShootingPatternModule(p1Weapons, timeRef);
}

void Boss_Scorpion::Spawn(ALTITUDE* spawnAltitude) {
    Boss::Spawn(spawnAltitude);
    PlayIdleSound(SoundFxLabel::BossScorpionIdle);
    if (bossAnimator) bossAnimator->SetEnabled(true);
}

void Boss_Scorpion::Tick() {
    // Returns before any timer is touched, so trail, coughs and claw attacks don't pile up during
    // a pause.
    if (VaskTime::isPaused) return;
    // The order of the two tests matters: IsDue advances the timer, so the timer stands still
    // while the trail is off.
    if (leavePoisonTrail && IsDue(poisonTrailTimer, poisonTrailSpawnDelay)) EmitPoison(*poisonTrailWeapon);
    if (coughingAllowed) CoughingCheck();
    // A claw without a weak spot can't be shot off. On HARD it therefore goes on attacking in the
    // later phases, until ScorpionDeath clears clawEnabled.
    const bool hasClaw = clawEnabled && (!clawWeakSpot || !clawWeakSpot->isDead);
    if (hasClaw && IsDue(clawTimer, p1ClawAttackWaitingPeriod)) clawController->ClawAttack();
    Boss::Tick();
}

void Boss_Scorpion::EndCurrentPhase() {
    if (currentPhaseIndex == 0) {
        DestroyWeakSpot(clawWeakSpot.Get());
        DestroyWeakSpot(handGunWeakSpot.Get());
    } else if (currentPhaseIndex == 1) {
        // The tail goes three frames later, by way of a routine, while the other weak spots are
        // destroyed at once.
        Start(DelayedTailDestruction());
    } else {
        DestroyWeakSpot(head.Get());
    }
}

// ---- phase 1: the gun hand and the claw

void Boss_Scorpion::P1PhaseSetup() {
    SetOffTo(p1Height, p1StrafingSpeedBase);
    enrage.Reset(p1EnrageStartTime, p1EnrageMaxTime);
    handGunWeakSpot = phases[0].weakSpotList[0];
    handGunWeakSpot->healthHandler->OnDeath.Add(this, &Boss_Scorpion::HandGunExplosion);
    if (currentGameDifficulty != GameDifficulty::HARD) {
        // Stays empty on HARD. Tick, P1FinishCheck and ScorpionDeath all read an empty
        // clawWeakSpot as a claw that can't be destroyed on its own.
        clawWeakSpot = phases[0].weakSpotList[1];
        clawWeakSpot->healthHandler->OnDeath.Add(this, &Boss_Scorpion::ClawExplosion);
    }
    poisonTrailWeapon = phases[0].WeaponsInSlot(scorpionSpecialSlot).back();
    PrepareEmitter(*poisonTrailWeapon);
    currentGunTarget = WingmanManager::Instance()->GetRandomPlayerTarget(nullptr);
    // The trail runs on through the second phase and is switched off by P3PhaseSetup. The other
    // two flags stay set until the scorpion dies.
    leavePoisonTrail = coughingAllowed = clawEnabled = true;
}

// Lets the scorpion run and attack for one frame. In its rage, the scorpion runs faster, grabs more often and shoots less often.
bool Boss_Scorpion::P1Action() {
    // While the cinematic bars are visible, the scorpion neither moves nor shoots from here, and
    // its rage doesn't grow either.
    if (Ref bars = CinematicBarsController::OfLevel(); bars && bars->currentBarState != CinematicBarState::INACTIVE) return false;
    const float growth = GrowEnraged(p1EnrageFactor);
    // Divides by the growth since the last frame and not by the whole rage factor, because the
    // period keeps its earlier reductions. It isn't restored after this phase, so a claw that
    // survives goes on grabbing at the faster pace.
    p1ClawAttackWaitingPeriod /= growth;
    shootingPatternModule.reloadModifier /= growth;

    const Vec2 reach = InBattleArea({p1Extent, p1Height});
    isStrafingRight = Strafing(object, isStrafingRight, currentSpeed, enrage.Between(p1StrafingSpeedBase, p1StrafingSpeedEnraged), reach.x, reach.y, 0, 1);
    PlayPatterns();
    // The arm keeps its angle for as long as this signal lasts.
    if (shootingPatternModule.signal != Freeze_Arm) AimAtGunTarget(*handGunWeakSpot->object, 60);
    TriggerTaunt();
    return false;
}

// On HARD only the gun hand counts. Otherwise both weak spots must be dead, in whichever order
// they fall.
bool Boss_Scorpion::P1FinishCheck() {
    if (!handGunWeakSpot->isDead || (clawWeakSpot && !clawWeakSpot->isDead)) return false;
    clawController->ClawVictim(true);
    return true;
}

void Boss_Scorpion::TriggerTaunt() {
    // With a maxHealth of 1000, the taunt is asked for as soon as health is below 900, and again
    // on each later frame of this phase.
    if (currentHealth() < 0.9f * maxHealth) taunt.Say();
}

// Runs when the claw's weak spot dies, but on HARD ScorpionDeath calls it directly. That is why
// the weak spot is tested before the handler is removed.
void Boss_Scorpion::ClawExplosion(int) {
    Voice(SoundFxLabel::BossPartExplosion);
    clawDestruction->Activate();
    if (clawWeakSpot) clawWeakSpot->healthHandler->OnDeath.Remove(this, &Boss_Scorpion::ClawExplosion);
    clawController->StopClawAttack();
}

void Boss_Scorpion::HandGunExplosion(int) {
    Voice(SoundFxLabel::BossPartExplosion);
    gunHandDestruction->Activate();
    handGunWeakSpot->healthHandler->OnDeath.Remove(this, &Boss_Scorpion::HandGunExplosion);
}

// ---- phase 2: the tail

void Boss_Scorpion::P2PhaseSetup() {
    SetOffTo(p2Height, p2StrafingSpeedBase);
    enrage.Reset(p2EnrageStartTime, p2EnrageMaxTime);
    tail = phases[1].weakSpotList[0];
    tail->healthHandler->OnDeath.Add(this, &Boss_Scorpion::TailExplosion);
    tailGun = phases[1].WeaponsInSlot(scorpionSpecialSlot).back();
    // Has to come after tailGun is set, because ToggleTailGun does nothing without a gun.
    ToggleTailGun(false);                                           // until the tail has uncurled
    tailGun->defaultWeapon()->ResetWeaponAndReload(true, false);    // so that a warning comes before the first shot, too
    tailAnimator->SetTrigger("Phase2");
    Animate("Phase2");
    shootingPatternModule.Reset(p2Weapons);
    for (const Ref<SceneObject>& mandible : {mandibleLeftAnchor, mandibleRightAnchor}) Start(MovePart(mandible, Vec3(0, 1, 0), 1, 0.9f, 0.2f));
}

bool Boss_Scorpion::P2Action() {
    constexpr float patternDelay = 3;
    const float growth = GrowEnraged(p2EnrageFactor);
    tailAnimator->speed = currentEnrageFactor;
    // Multiplies by the growth since the last frame, which keeps whatever else has gone into these
    // modifiers. Setting them to the rage factor would wipe that out.
    tailGun->shootingHandler->bulletSpeedModifier *= growth;
    tailGun->shootingHandler->shootingRateModifier *= growth;

    const Vec2 reach = InBattleArea({p2Extent, p2Height});
    // Only the height matters here, so the amplitude is put through InBattleArea as a y value,
    // with 0 for x.
    const float amplitude = InBattleArea({0, enrage.Between(p2SinusAmplitudeBase, p2SinusAmplitudeEnraged)}).y;
    isStrafingRight = Strafing(object, isStrafingRight, currentSpeed, enrage.Between(p2StrafingSpeedBase, p2StrafingSpeedEnraged), reach.x, reach.y,
                               p2SinusBows, amplitude);
    AimTailGun();
    // Holds the patterns back for the first 3 seconds of the attack. The timer is never set back
    // here, so the delay comes once and not before each pattern.
    if ((p2ShootingDelayTimer += DeltaTime()) >= patternDelay) PlayPatterns();
    return false;
}

bool Boss_Scorpion::P2FinishCheck() {
    if (!tail->isDead) return false;
    clawController->ClawVictim(true);
    return true;
}

// Aims the tail gun at its target, but not during a burst, so that players can dodge.
void Boss_Scorpion::AimTailGun() {
    constexpr float aimingPause = 0.8f;
    // Starts a pause of 0.8 as soon as a burst begins. At 0.02 per frame, the gun keeps its angle
    // for about 40 frames. If burstStarted is still set when the pause runs out, a new pause
    // follows at once, without a frame of aiming in between.
    if (tailGunAimingPauseTimer <= 0 && tailGun->defaultWeapon()->burstStarted) tailGunAimingPauseTimer = aimingPause;
    if (tailGunAimingPauseTimer > 0) tailGunAimingPauseTimer -= DeltaTime();
    else AimAtGunTarget(*tailWeapon, tailRotationSpeed);
}

void Boss_Scorpion::ToggleTailGun(bool on) {
    // Without a tail gun, which P2PhaseSetup picks, the call is ignored.
    if (tailGun) tailGun->shootingHandler->ToggleShooting(on, false);
}

void Boss_Scorpion::TailExplosion(int) {
    tailDestruction->Activate();
    tail->healthHandler->OnDeath.Remove(this, &Boss_Scorpion::TailExplosion);
}

Routine Boss_Scorpion::DelayedTailDestruction() {
    for (int frame = 0; frame < 3; ++frame) co_await NextFrame();
    DestroyWeakSpot(tail.Get());
}

// ---- phase 3: the head

void Boss_Scorpion::P3PhaseSetup() {
    SetOffTo(p3Height, p3StrafingSpeedBase);
    head = phases[2].weakSpotList[0];
    head->healthHandler->OnDeath.Add(this, &Boss_Scorpion::ScorpionDeath);

    const std::vector<Ref<BossWeapon>>& guns = phases[2].bossWeaponUnits;
    poisonBreath = phases[2].WeaponsInSlot(scorpionSpecialSlot);
    // The end of the range is left out, so this takes guns 3 to 8, six rockets in all.
    poisonRockets.assign(guns.begin() + firstPoisonRocket, guns.begin() + leftPoisonCloud);
    // Breath and rockets are fired by this class, at moments chosen by Breathe and by the rocket
    // animation, and so are switched to trigger use.
    for (const auto* group : {&poisonBreath, &poisonRockets})
        for (const Ref<BossWeapon>& gun : *group) gun->UseTrigger();
    // Read from the first nozzle on behalf of all. A reload time of 8 gives an active time of 6.
    // The reload time has to be above 2, or the breath would count as over at once.
    poisonBreathDuration = poisonBreath.front()->defaultWeapon()->GetReloadTime() - 2;
    PrepareEmitter(*(poisonCLoudsLeft = guns[leftPoisonCloud]));
    PrepareEmitter(*(poisonCLoudsRight = guns[rightPoisonCloud]));

    // The two clouds take the place of the trail. They use its delay, but a timer of their own.
    leavePoisonTrail = false;
    shootingPatternModule.Reset(p3Weapons);
    tailAnimator->SetTrigger("Phase3");
}

bool Boss_Scorpion::P3Action() {
    // The action may still be called after the head has died, and a dead scorpion must not attack.
    if (head->isDead) return false;
    PlayPatterns();
    if (IsDue(poisonCloudsTimer, poisonTrailSpawnDelay)) {
        EmitPoison(*poisonCLoudsLeft);
        EmitPoison(*poisonCLoudsRight);
    }
    CountDownToRockets();
    Breathe();
    return false;
}

// Starts a salvo of rockets at intervals. Every few salvos, the rockets' targets move a step nearer to the middle of the battle
// area, and after the last step back to its edge.
void Boss_Scorpion::CountDownToRockets() {
    if (!IsDue(launchTimer, p3DelayBetweenRocketStarts)) return;
    // With a limit of 3, the counter reaches 4 on the fourth salvo, which moves the targets and
    // starts again from 0. So the step comes with every fourth salvo, and before that salvo's
    // animation starts.
    if (++rocketStartsCounter > p3RocketStartsTillRadiusDecrease) {
        GraphicMissile::DecreaseEmissionRadius();
        rocketStartsCounter = 0;
    }
    // Only starts the animation. The rockets leave when the clip raises its LaunchPoisonRockets
    // event.
    Animate("RocketAttack");
}

// Called by the event in the rocket clip, so that the shots match the movement. Nothing in this
// class calls it directly.
void Boss_Scorpion::LaunchPoisonRockets() {
    for (const Ref<BossWeapon>& rocket : poisonRockets) rocket->weaponHandler->ShootAllWeapons(false);
}

// Goes round from WAITING to WARNING to ACTIVE and back, with poisonBreathTimer shared by the last
// two. The warning lasts 1 second, and after it the breath comes even if the players have moved
// away in the meantime.
void Boss_Scorpion::Breathe() {
    const auto isInFront = [this](const PlayerAircraft* player) {
        // Compares the horizontal distance only, so a player at any height counts. The radius
        // grows and shrinks with the scale of the scorpion's altitude.
        return std::abs(player->object->Position().x - object->Position().x) <= p3PoisonBreathTriggerRadius * altitude->scaleFactor;
    };
    switch (poisonBreathState) {
        case PoisonBreathState::WAITING:
            // Without active players none_of is true as well, and the scorpion goes on waiting.
            if (std::ranges::none_of(WingmanManager::Instance()->GetActivePlayerAircrafts(), isInFront)) return;
            poisonBreathState = PoisonBreathState::WARNING;
            poisonBreathTimer = 1;
            if (poisonBreathWarning) poisonBreathWarning->Play();
            return;
        case PoisonBreathState::WARNING:
            if ((poisonBreathTimer -= DeltaTime()) > 0) return;
            poisonBreathState = PoisonBreathState::ACTIVE;
            poisonBreathTimer = poisonBreathDuration;
            return TriggerPoisonBreath();
        case PoisonBreathState::ACTIVE:
            // A new warning can start on the next frame at the earliest, if a player is in front
            // then.
            if ((poisonBreathTimer -= DeltaTime()) <= 0) poisonBreathState = PoisonBreathState::WAITING;
            return;
    }
}

// Sets off each nozzle once per breath. Breathe calls it only on the change from WARNING to
// ACTIVE, and not on each frame of the breath.
void Boss_Scorpion::TriggerPoisonBreath() {
    for (const Ref<BossWeapon>& nozzle : poisonBreath) {
        nozzle->Fire();
        nozzle->weaponHandler->ShootAllWeapons(false);
    }
}

// ---- the scorpion's death

// Lets the scorpion crash and explode. Its poison vanishes, and touching its wreck is harmless.
void Boss_Scorpion::ScorpionDeath(int forcedDeathType) {
    Animate("Death");
    // A rocket attack that was requested but hasn't begun yet would otherwise still be waiting in
    // the animator during the death animation.
    if (bossAnimator) bossAnimator->ResetTrigger("RocketAttack");
    head->healthHandler->OnDeath.Remove(this, &Boss_Scorpion::ScorpionDeath);
    leavePoisonTrail = clawEnabled = coughingAllowed = false;
    // On HARD the claw is still whole at this point, because it had no weak spot to shoot at. In
    // the other cases its explosion came when the weak spot died.
    if (!clawWeakSpot) ClawExplosion(forcedDeathType);
    colliderHandler->DisableAllColliders(false);

    for (const Ref<Projectile>& shot : ProjectilePool::Instance()->projectilesInUse()) {
        // A lifetime of 0 lets the cloud run out. Clouds that are already being cleaned up are
        // left alone.
        if (const auto cloud = shot.As<DamagingArea>(); cloud && cloud->state != ProjectileState::CLEANUP) cloud->SetLifeTime(0);
        if (const auto rocket = shot.As<GraphicMissile>()) rocket->EndSpawnedImpactProjectiles();
    }
    Voice(SoundFxLabel::BossScorpionCrash);
    Start(KillTheBug());
    Start(IncreaseTailSpeed(4, 2));
}

Routine Boss_Scorpion::KillTheBug() {
    co_await DeathRoutine(object, {.deathEffects = deathSwitch,
                                   .deathType = DeathType::ROTATING,
                                   .finalCrashingSpeed = 480,
                                   .timeTillExplosion = 4,
                                   .finalScaleModFactor = 0.2f,
                                   .shiverStrength = 0.2f,
                                   .changeLayer = true});
    // Waits for the whole crash, so the idle sound goes on until the scorpion has exploded.
    if (idleSound) idleSound->EndSound(object, true, false);
}

Routine Boss_Scorpion::IncreaseTailSpeed(float duration, float factor) {
    const float before = tailAnimator->speed;
    // Scales the speed from the start and not the speed of the last frame, which would compound.
    // From 1.5 with a factor of 2, it is 1.5 * 1.5 = 2.25 at half time and heads for 3.
    for (Tween rise(*timeRef, duration); rise; co_await rise.Next()) tailAnimator->speed = before * engine::Lerp(1.0f, factor, rise.Part());
}

// ---- in every phase

void Boss_Scorpion::SetOffTo(float height, float speed) {
    SetupMovementAction({0, 0}, InBattleArea({0, height}), speed);
    currentSpeed = 0;
    currentEnrageFactor = 1;
}

// Returns how much the factor has grown since the last call. If it goes from 1 to 1.2 and then to
// 1.5, the results are 1.2 and 1.25, and their product is again 1.5. Callers can therefore
// multiply or divide lasting values by it each frame. Call it once per frame, because each call
// advances the rage timer.
float Boss_Scorpion::GrowEnraged(float enrageFactorMax) {
    enrage.UpdateEnragedFactor(DeltaTime());
    const float before = std::exchange(currentEnrageFactor, enrage.Between(1, enrageFactorMax));
    return currentEnrageFactor / before;
}

void Boss_Scorpion::PlayPatterns() {
    shootingPatternModule.Update();
    // A new target is chosen on the first frame of the signal only. The mandible signals below act
    // on each frame, because each call turns the mandibles by one step.
    if (shootingPatternModule.SignalBegan(New_Target)) currentGunTarget = WingmanManager::Instance()->GetRandomPlayerTarget(nullptr);
    switch (shootingPatternModule.signal) {
        case Reset_Mandibles: return ResetMandibleMGs();
        case Wave_Mandibles: return WaveMandibleMGs();
        case Snap_Mandibles: return SnapMandibleMGs();
        default: return;
    }
}

static void TurnMandible(SceneObject& mandible, float degrees) { mandible.SetLocalAngles(mandible.LocalAngles() + Vec3(0, 0, degrees)); }

// The counter is 0 at once, but the mandibles need time: from 30 degrees at a speed of 60, half a
// second. The signal has to last that long, or the next swing starts beside the rest position.
void Boss_Scorpion::ResetMandibleMGs() {
    mandibleAngleCounter = 0;
    closeMandibles = returnMandibles = false;
    for (const Ref<SceneObject>& mandible : {mandibleLeftAnchor, mandibleRightAnchor})
        mandible->SetLocalAngles({0, 0, engine::MoveTowardsAngle(mandible->LocalAngles().z, 0, mandibleRotationSpeed * DeltaTime())});
}

// Swings the mandibles in opposite directions, to both sides of their rest position.
void Boss_Scorpion::WaveMandibleMGs() {
    const float step = mandibleRotationSpeed * DeltaTime() * (returnMandibles ? -1.0f : 1.0f);
    mandibleAngleCounter += step;
    TurnMandible(*mandibleLeftAnchor, -step);
    TurnMandible(*mandibleRightAnchor, step);
    // With a maximum of 40, the direction changes at 30 and at -30. The flag is set from the side
    // reached and not flipped, so a swing that goes past the limit for more than one frame still
    // turns back.
    if (std::abs(mandibleAngleCounter) >= 0.75f * mandibleMaxAngle) returnMandibles = mandibleAngleCounter > 0;
}

// Swings both mandibles clockwise, and back.
void Boss_Scorpion::SnapMandibleMGs() {
    const float step = mandibleRotationSpeed * DeltaTime() * (closeMandibles ? -1.0f : 1.0f);
    mandibleAngleCounter += step;
    TurnMandible(*mandibleLeftAnchor, -step);
    TurnMandible(*mandibleRightAnchor, -step);
    // Here the counter moves between 0 and the full maximum, and so the mandibles swing to one
    // side of their rest position only.
    if (mandibleAngleCounter >= mandibleMaxAngle || mandibleAngleCounter <= 0) closeMandibles = mandibleAngleCounter > 0;
}

void Boss_Scorpion::AimAtGunTarget(SceneObject& gun, float speed) const {
    // The chosen target may have gone, or none may have been chosen yet. The gun then keeps its
    // angle.
    if (currentGunTarget && currentGunTarget->target)
        VaskUtil::RotateTowards(&gun, currentGunTarget->target->transform()->Position(), speed, DeltaTime(), 180, 180);
}

void Boss_Scorpion::PrepareEmitter(BossWeapon& emitter) const {
    emitter.UseTrigger();
    emitter.shootingHandler->ToggleShooting(true, false);
    emitter.faction = faction;
}

// The height is drawn anew between -1.2 and 1.2 each time, so it can't drift and needs no reset.
// The angle is an offset of up to 12 degrees on the current one and is put back after the shot,
// because the offsets would otherwise add up.
void Boss_Scorpion::EmitPoison(BossWeapon& emitter) {
    SceneObject& vent = *emitter.object;
    const Vec3 place = vent.LocalPosition(), angles = vent.LocalAngles();
    vent.SetLocalPosition({place.x, engine::Random::Play().Float(-1.2f, 1.2f), place.z});
    vent.SetLocalAngles(angles + Vec3(0, 0, engine::Random::Play().Float(-12.0f, 12.0f)));
    emitter.weaponHandler->ShootAllWeapons(false);
    vent.SetLocalAngles(angles);
}

// Advances the timer itself, so it must be called just once per frame for each timer. What goes
// beyond the period is dropped: with a period of 0.5 and frames of 0.2, it is due at 0.6 and
// starts again from 0.
bool Boss_Scorpion::IsDue(float& timer, float period) const {
    if ((timer += DeltaTime()) < period) return false;
    timer = 0;
    return true;
}

// Gives null for pilots without a cough of their own, and CoughingCheck then plays nothing.
static const char* CoughOf(WINGMAN_NAME pilot) {
    switch (pilot) {
        case WINGMAN_NAME::DORRAN_QUILL: return "Cough_Dorran";
        case WINGMAN_NAME::IVRA_TELFORD: return "Cough_Ivra";
        case WINGMAN_NAME::HARLAN_ASHVALE: return "Cough_Harlan";
        case WINGMAN_NAME::TAMSIN_LARKIN: return "Cough_Tamsin";
        default: return nullptr;
    }
}

void Boss_Scorpion::CoughingCheck() {
    if ((coughingDelayCurrent -= DeltaTime()) > 0) return;
    // The next delay is drawn before the chance is tried, so a failed try also waits the full
    // delay and isn't repeated on the next frame.
    coughingDelayCurrent = engine::Random::Play().Float(coughingDelayMin, coughingDelayMax);
    const Wingman* pilot = VaskUtil::ChooseRandomly(WingmanManager::Instance()->GetGoodGuys(false, false));
    // The chance is rolled only if a pilot was found. A pilot without a cough uses up the turn in
    // silence.
    const char* cough = pilot && engine::Random::Play().Value() <= coughingChance ? CoughOf(pilot->wingmanName) : nullptr;
    if (Ref sounds = SoundFxHandler::Instance(); sounds && cough) sounds->PlayVocal(cough, pilot->object);
}

void Boss_Scorpion::Voice(SoundFxLabel label) const { Sounds::Play(label, {.source = object, .alwaysHearable = true}); }

} // namespace Vask
