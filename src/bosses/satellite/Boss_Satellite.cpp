/*
 * Prepares a boss with three phases and runs the first one. GeneratePhases pairs each phase with a
 * script and a function for its end, while Tick drives the big bang's countdown beside the phases.
 * In Phase1 the boss flies in, and then P1Action works in each frame: P1Enrage sets the present
 * speeds and pauses, and laser and panels go through their states on timers of their own. Once the
 * weak spots are destroyed, P1PhaseEnded stops the guns and starts the routine that throws off the
 * wings.
 */
#include "bosses/satellite/Boss_Satellite.h"

#include "audio/SoundInstance.h"
#include "audio/Sounds.h"
#include "bosses/common/BossWeapon.h"
#include "bosses/common/Switcher.h"
#include "core/time/Waits.h"
#include "core/types/SoundFxLabel.h"
#include "engine/animation/Animator.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/particles/ParticleSystem.h"
#include "flow/game/GameController.h"
#include "motion/MotionHandler.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/Weapon.h"
#include "weapons/guns/WeaponHandler.h"
#include "wingmen/FormationTarget.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/BattleArea.h"
#include "world/layers/LayerManager.h"
#include "world/screen/ScreenEffects.h"
#include "world/screen/ScreenFxCanvas.h"

namespace Vask {

FIELDS(Boss_Satellite, Boss, body, panels, p2LaserGunAnchor, wingLeft, wingRight, gunUnfoldAnimation, laserUnfoldAnimation, p3Antenna,
       countdownLamps, lightSmallPrewarnSignals, lightCentralPrewarnSignal, death, wingLeftEjectFx, wingRightEjectFx,
       bigBangPowerUpFx, finalExplosionPrepFX, finalExplosionBang, bigBangScreenFx, toRemoveDuringDeath,
       p1IntroPosition, p1IntroSpeed, p1EnrageStartTime, p1EnrageMaxTime, p1SpeedBase, p1SpeedEnraged, p1LaserPauseBase, p1LaserPauseEnrage,
       p1LaserShootingDuration, p1LaserTargetingDuration, p1LaserRotationTargetingSpeedBase, p1LaserRotationTargetingSpeedEnraged,
       p1PanelRotationSpeedBase, p1PanelRotationSpeedEnraged, p1PanelPauseBase, p1PanelPauseEnrage, smothInOut, p2IntroPosition,
       p2IntroSpeed, p2EnrageStartTime, p2EnrageMaxTime, p2SpeedBase, p2SpeedEnraged, p2ReloadModifierEnraged, p2BaseRotationSpeed,
       p2DestroyedLaserSpeedUpValue, p2WeaponRotationSpeedBase, p2WeaponRotationSpeedEnraged, p2WeaponReloadTimeModifierEnraged,
       p2LaserFlickeringDuration, p2LaserFlickeringDurationEnraged, p2LaserFlickerCount, p2LaserTurnPauseBase, p2LaserTurnPauseEnraged,
       p2ShiverAngle, p3IntroPosition, p3WaveStartPosition, p3IntroSpeed, p3EnrageStartTime, p3EnrageMaxTime, p3SpeedBase, p3SpeedEnraged,
       p3ReloadModifierEnraged, p3RotationTargetingSpeed, p3WavePrewarmDuration, p3WavePrewarmDurationEnrage, p3PrewarmBlinkCount,
       spawnUnitIDs, spawnPatterns, p3spawnDurationBase, p3spawnDurationEnraged, bigBangCountdownDuration, bigBangCountdownSteps)

static constexpr std::size_t collectors = 8, crossRays = 4;
// Needs asks for this slot in the second phase, and PrepareParts fetches the ray guns from it.
static constexpr int crossSlot = 2;

BossNeeds Boss_Satellite::Needs() const {
    // The second phase has one weak spot more than it has rays: the gun in the middle. It must
    // come last, because PrepareParts cuts the list after crossRays entries. The first phase alone
    // asks for a flight path, since GeneratePhases hands it on to the others.
    return {.phases = {{.weakSpots = int(collectors), .guns = 1, .ways = 1},
                       {.weakSpots = int(crossRays) + 1, .guns = 6, .slots = {crossSlot}, .patterns = true},
                       {.weakSpots = 1, .guns = 1, .patterns = true}},
            .fields = {"body", "panels", "p2LaserGunAnchor", "wingLeft", "wingRight", "gunUnfoldAnimation", "laserUnfoldAnimation", "p3Antenna",
                       "lightSmallPrewarnSignals", "lightCentralPrewarnSignal", "death", "wingLeftEjectFx", "wingRightEjectFx",
                       "bigBangPowerUpFx", "finalExplosionPrepFX", "finalExplosionBang", "bigBangScreenFx"},
            .clipEvents = {"PanelsReady", "GunUnfolded"}};
}

std::vector<std::string> Boss_Satellite::specialSignalNames() const {
    return {"New_Target", "Gun_Targeting", "Gun_Quarter_Rotation", "Gun_Quarter_Rotation_Counter", "Gun_360_Rotation",
            "Body_Rotation_Clockwise", "Body_Rotation_Counter", "Flicker_Laser", "Wave_Position", "Resume_Motion", "Wave_Prewarm",
            "RotateToTarget", "ResetRotation", "Quarter_Pos_12", "Quarter_Pos_3", "Quarter_Pos_6", "Quarter_Pos_9", "Body_Rotation_Pause",
            "Body_Rotation_Shiver"};
}

// All phases use the first one's flight path.
void Boss_Satellite::GeneratePhases() {
    AddPhase({.script = &Boss_Satellite::Phase1, .way = 0, .PhaseEnded = &Boss_Satellite::P1PhaseEnded});
    AddPhase({.script = &Boss_Satellite::Phase2, .PhaseEnded = &Boss_Satellite::P2PhaseEnded});
    AddPhase({.script = &Boss_Satellite::Phase3, .PhaseEnded = &Boss_Satellite::P3PhaseEnded});
    for (BossPhase& phase : phases) phase.subPhaseList.front().currentFlightData = phases.front().subPhaseList.front().currentFlightData;
}

void Boss_Satellite::Preload(const BossData& data, const EventData_Boss& bossEventData) {
    Boss::Preload(data, bossEventData);
    faction = FACTION::ALLIES;
    // Holds the boss until Phase1 has flown it to its first position.
    motionHandler->StandStill(true);
    PrepareParts();
    p2Weapons = PrepareShootingPatternWeapons(1);
    p3Weapons = PrepareShootingPatternWeapons(2);
    shootingPatternModule = ShootingPatternModule(p2Weapons, timeRef);
    enrageModule = EnrageModule(p1EnrageStartTime, p1EnrageMaxTime);
    spawnModule = SpawnModule(spawnUnitIDs, 4, spawnPatterns, timeRef, faction, false);

    bigBangTimer = bigBangCountdownDuration;
    bigBangStepPointer = bigBangCountdownSteps;
    // Both ends are included, so there is one line more than there are steps. With 4 steps the
    // texts are numbered 21, 20, 19, 18 and 17.
    for (int step = 0; step <= bigBangCountdownSteps; ++step)
        countdownLines.emplace_back(CharacterIdentity::BOSS_ALLIES_SATELLITE,
                                    DialogueBox::DialogueElement{.textMakro = engine::ToText("T_CAMPAIGN_AXIS_02_05_TEXT_", 21 - step), .duration = 2.6f,
                                                                 .entryPosition = DialogueBoxDirection::BOTTOM});
    // Hung on the battle area, so that the bang does not vanish with the boss if that is switched
    // off.
    finalExplosionBang->object->SetParent(BattleArea::Instance()->object, engine::KeepWorld);
    if (Ref screen = ScreenEffects::Instance(); screen && screen->backgroundFx) {
        screen->backgroundFx->SetFxObject(bigBangScreenFx.Get(), false, false, false);
        bigBangScreenFx->ResetLocalPose();
    }
}

void Boss_Satellite::PrepareParts() {
    for (const Ref<WeakSpot>& plate : phases[0].weakSpotList) plate->turnOffColliders = false;
    p1Laser = phases[0].bossWeaponUnits.front();
    p1Laser->UseTrigger();
    p1Laser->shootingHandler->SetNewActivationDelay(1, false);
    p1Laser->shootingHandler->ToggleShooting(false, false);
    // P1LaserControl starts the prewarm by hand, right before it fires.
    p1Laser->defaultWeapon()->automaticPrewarmControl = false;

    // A copy, so that cutting it leaves the phase's own list whole, with the gun in the middle
    // still in it.
    p2Lasers = phases[1].weakSpotList;
    p2Lasers.resize(crossRays);                                 // leaves out the last weak spot, the gun in the middle
    for (const Ref<WeakSpot>& laser : p2Lasers) laser->healthHandler->OnDeath.Add(this, &Boss_Satellite::DestroyLaser);
    p2LaserWeapons = phases[1].WeaponsInSlot(crossSlot);
    for (const Ref<BossWeapon>& laser : p2LaserWeapons) {
        laser->UseTrigger();
        laser->shootingHandler->SetNewActivationDelay(0, true);
        laser->shootingHandler->ToggleOutsideShooting(true);
        laser->shootingHandler->ToggleShooting(false, false);
    }
    p2QuarterTarget = SceneObject::Make("BossSateliteTargetHelper", object);

    for (const Ref<engine::Animator>& unfolding : laserUnfoldAnimation) unfolding->speed = 0;
    gunUnfoldAnimation->speed = 0;
    for (const BossPhase& phase : phases)
        for (const Ref<WeakSpot>& spot : phase.weakSpotList) spot->collisionAbortRules.emplace_back(this, &Boss_Satellite::NoMineCollision);
}

void Boss_Satellite::Spawn(ALTITUDE* spawnAltitude) {
    Boss::Spawn(spawnAltitude);
    for (const Ref<engine::Animator>& wing : {wingLeft, wingRight})
        LayerManager::SetSortingLayer(wing->object->GetAllInChildren<engine::Renderer>(engine::WithInactive),
                                      LayerManager::GetSortingLayerForALtitude(altitude), RelativeSorting::BOTTOM);
    PlayIdleSound(SoundFxLabel::BossIdle, body.Get());
}

// After the trigger nothing is updated any more, so the big bang cannot start twice; in the frame
// of the trigger itself, Boss::Tick still runs. While savedInTheLastSeconds is true, the countdown
// is not advanced.
void Boss_Satellite::Tick() {
    if (bigBangTriggered) return;
    if (!savedInTheLastSeconds && UpdateBigBangCountdown()) {
        bigBangTriggered = true;
        GameController::Instance()->Start(BigBANG());           // runs on if the boss is switched off
    }
    Boss::Tick();
}

void Boss_Satellite::EndCurrentPhase() {
    // Read before the base class ends the phase, because that may change currentPhaseIndex.
    const int phase = currentPhaseIndex;
    Boss::EndCurrentPhase();
    // The speed is still 0 if the phase ends before Phase1 has flown the boss in, and an animator
    // at speed 0 could not show the folding.
    if (phase == 0) laserUnfoldAnimation.front()->speed = 1;
    if (phase == 0) object->SetPosition(Vec3(InBattleArea(p2IntroPosition) + Vec2(0, 1), 0));
    if (phase == 1) object->SetPosition(Vec3(InBattleArea(p3IntroPosition), 0));
}

// As an abort rule, true calls off the contact, here with things of the faction ATTACK_ALL. A
// collider without a handler has no faction to ask, so its contact counts.
bool Boss_Satellite::NoMineCollision(const Collider&, const Collider& otherCollider) const {
    return otherCollider.colliderHandler && otherCollider.colliderHandler->colliderObject->faction == FACTION::ATTACK_ALL;
}

// ---- in every phase

void Boss_Satellite::Show(engine::ParticleSystem& effect) {
    effect.object->SetActive(true);
    effect.Play();
}

void Boss_Satellite::ChooseNewTarget() { currentPhaseTarget = WingmanManager::Instance()->GetRandomPlayerTarget(currentPhaseTarget.Get()); }

void Boss_Satellite::RotateTowardsTarget(SceneObject& toRotate, float speed) const {
    if (currentPhaseTarget && currentPhaseTarget->target) RotateTowards(&toRotate, currentPhaseTarget->target->transform(), speed, DeltaTime());
}

void Boss_Satellite::ChangeIdleSound(SoundFxLabel label) {
    idleSound.End(body.Get());
    PlayIdleSound(label, body.Get());
}

void Boss_Satellite::TurnBodyBack() {
    Vec3 angles = body->LocalAngles();
    angles.z = engine::MoveTowards(angles.z, 0.0f, BODY_ROTATION_RESET_SPEED * DeltaTime());
    body->SetLocalAngles(angles);
}

// Turns the body back over several frames, with one step of TurnBodyBack in each, and stops within
// 0.1 degrees of 0. resettingRotation tells other code that this is under way.
Routine Boss_Satellite::ResetBodyRotation() {
    resettingRotation = true;
    for (; std::abs(body->LocalAngles().z) > 0.1f; co_await NextFrame()) TurnBodyBack();
    resettingRotation = false;
}

// ---- collectors and ray

Routine Boss_Satellite::Phase1() {
    P1PhaseSetup();
    // P1Action does not run during this flight, so the timers of laser and panels begin on
    // arrival. The flight path is let go afterwards and takes over from there.
    co_await FlyTo(InBattleArea(p1IntroPosition), p1IntroSpeed);
    motionHandler->StandStill(false);
    laserUnfoldAnimation.front()->speed = 1;
    for (const Ref<engine::Animator>& wing : {wingLeft, wingRight}) wing->SetEnabled(true);
    for (; !phases[0].AllWeakspotsDestroyed(); co_await NextFrame()) P1Action();
}

// The laser starts switched off and without its warning; P1LaserControl turns it on after the
// first targeting.
void Boss_Satellite::P1PhaseSetup() {
    ChooseNewTarget();
    p1Laser->shootingHandler->SetNewActivationDelay(0, false);
    p1Laser->shootingHandler->ToggleShooting(false, false);
    p1Laser->defaultWeapon()->DeactivatePrewarmObject();
    Sounds::Play(SoundFxLabel::BossFirstAppearance, {.source = body, .alwaysHearable = true});
}

void Boss_Satellite::P1Action() {
    const float step = DeltaTime();
    // Has to come first, because the other two read the speeds and pauses that it sets for this
    // frame.
    P1Enrage(step);
    P1LaserControl(step);
    P1PanelControl(step);
}

// One factor moves all these values from their base to their enraged setting. The times for
// targeting and shooting are not among them and stay fixed.
void Boss_Satellite::P1Enrage(float deltaTime) {
    enrageModule.UpdateEnragedFactor(deltaTime);
    motionHandler->baseSpeed = enrageModule.Between(p1SpeedBase, p1SpeedEnraged);
    p1PanelRotationSpeedCurrent = enrageModule.Between(p1PanelRotationSpeedBase, p1PanelRotationSpeedEnraged);
    p1PanelPauseCurrent = enrageModule.Between(p1PanelPauseBase, p1PanelPauseEnrage);
    p1LaserPauseCurrent = enrageModule.Between(p1LaserPauseBase, p1LaserPauseEnrage);
    p1LaserRotationTargetingSpeedCurrent = enrageModule.Between(p1LaserRotationTargetingSpeedBase, p1LaserRotationTargetingSpeedEnraged);
}

// Goes from RELOADING to TARGETING to ACTIVE and round again. The body is turned to the target
// while TARGETING and no longer in ACTIVE, so the ray keeps the last aim. With a pause of 2
// seconds, 1.5 for targeting, 4 for shooting and a prewarm delay of 1, a round takes 2 + 1.5 + 5 =
// 8.5 seconds.
void Boss_Satellite::P1LaserControl(float deltaTime) {
    constexpr int blinks = 3;
    p1LaserTimer += deltaTime;
    // Returns true just in the frame in which the state changes, so a new target or a shot comes
    // once a round. Time beyond `duration` is dropped, not carried over.
    const auto goOnWhenOver = [this](float duration, ActionState next) {
        if (p1LaserTimer <= duration) return false;
        p1LaserTimer = 0;
        p1LaserState = next;
        return true;
    };
    switch (p1LaserState) {
        case ActionState::RELOADING:
            if (goOnWhenOver(p1LaserPauseCurrent, ActionState::TARGETING)) ChooseNewTarget();
            return;
        case ActionState::TARGETING:
            lightSmallPrewarnSignals.front()->color.a = GlowPulse(p1LaserTimer / p1LaserTargetingDuration, blinks);
            RotateTowardsTarget(*body, p1LaserRotationTargetingSpeedCurrent);
            if (!goOnWhenOver(p1LaserTargetingDuration, ActionState::ACTIVE)) return;
            p1Laser->shootingHandler->ToggleShooting(true, false);
            p1Laser->weaponHandler->ResetAllWeaponShootingTimings(false);
            p1Laser->defaultWeapon()->TriggerPrewarm();
            return p1Laser->Fire();
        case ActionState::ACTIVE: {
            // Added to the state's length, so that the warning does not use up shooting time.
            const float warning = p1Laser->defaultWeapon()->weaponData->prewarmData.prewarmObjectDelay;
            goOnWhenOver(p1LaserShootingDuration + warning, ActionState::RELOADING);
            return;
        }
        default: return;
    }
}

// Lets the panels make one full turn after each pause. In between, PREWARM waits for
// panelSignalGiven while the wings' animation plays. p1PanelRotation counts the degrees of the
// present turn, from 0 to 360, and is not the angle of the panels themselves.
void Boss_Satellite::P1PanelControl(float deltaTime) {
    constexpr float fullTurn = 360, slowest = 0.1f;
    switch (p1PanelState) {
        case ActionState::RELOADING:
            if ((p1PanelTimer += deltaTime) <= p1PanelPauseCurrent) return;
            for (const Ref<engine::Animator>& wing : {wingLeft, wingRight}) wing->Play();
            // Cleared for each round, or the signal of the last one would end PREWARM at once.
            panelSignalGiven = false;
            p1PanelTimer = 0;
            p1PanelState = ActionState::PREWARM;
            return;
        case ActionState::PREWARM:
            if (panelSignalGiven) p1PanelState = ActionState::ACTIVE;
            return;
        case ActionState::ACTIVE: {
            // The curve gives the pace by the share of the turn that is done. Without the lower
            // limit, a curve that begins at 0 would hold the panels still for good.
            const float pace = std::max(slowest, smothInOut.Evaluate(p1PanelRotation / fullTurn));
            // Stops at exactly 360, so the turn does not overshoot and the test below is met. At
            // 90 degrees a second, a pace of 0.5 and a frame of 0.02 seconds, the step is 0.9
            // degrees; from 359.5 it is 0.5.
            const float next = engine::MoveTowards(p1PanelRotation, fullTurn, p1PanelRotationSpeedCurrent * pace * deltaTime);
            panels->SetLocalAngles(panels->LocalAngles() + Vec3(0, 0, next - std::exchange(p1PanelRotation, next)));
            if (p1PanelRotation < fullTurn) return;
            p1PanelRotation = 0;
            p1PanelState = ActionState::RELOADING;
            return;
        }
        default: return;
    }
}

// Stops motion and guns at once, and also disables projectiles that hang on the laser. The loss of
// the wings takes longer and goes on in a routine of its own.
void Boss_Satellite::P1PhaseEnded() {
    motionHandler->StandStill(true);
    p1Laser->weaponHandler->DisableParentedProjectiles(false);
    laserUnfoldAnimation.front()->SetTrigger("Fold");
    for (const Ref<BossWeapon>& gun : currentWeapons()) gun->shootingHandler->ToggleShooting(false, false);
    Start(P1PhaseEndTransition());
}

Routine Boss_Satellite::P1PhaseEndTransition() {
    // The distance each wing flies: the whole width of the battle area, to take it out of sight.
    const float wayOut = BattleArea::Instance()->battleAreaBounds.Size().x;
    Show(*wingLeftEjectFx);
    co_await WaitOn(*timeRef, 0.5f);
    Show(*wingRightEjectFx);
    co_await WaitOn(*timeRef, 0.5f);
    for (const Ref<engine::Animator>& wing : {wingLeft, wingRight}) {
        Sounds::Play(SoundFxLabel::BossSteam, {.source = wing->object});
        // Started without waiting, so the flights of the two wings overlap. A wing flies in the
        // direction of its local position, which must not be 0, because that cannot be normalized.
        Start(MovePart(wing->object, glm::normalize(wing->object->LocalPosition()), 1, wayOut));
        // The left wing leaves after 1 second and the right one after 1.5. At 2.6 seconds the body
        // begins to turn back and both wings are switched off, which gives the right one 1.1
        // seconds to get away.
        co_await WaitOn(*timeRef, wing == wingLeft ? 0.5f : 1.1f);
    }
    Start(ResetBodyRotation());
    for (const Ref<engine::Animator>& wing : {wingLeft, wingRight}) wing->object->SetActive(false);
}

} // namespace Vask
