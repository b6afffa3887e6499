/*
 * Flies a helicopter boss that swaps its weapons from phase to phase. Preload sorts the weapons of
 * the three phases and keeps the later ones from firing. PhaseOne strafes and shoots until its
 * weak spots are destroyed, then brings out the next weapons while it flies to where the second
 * phase takes place. Within a frame of that fight, rage sets the speeds first, strafing and aiming
 * use them after that. Levelling, facing a target and wiggling work on the same body angle, and
 * each moves it by small steps from where it stands.
 */
#include "bosses/helicopter/Boss_Helicopter.h"

#include "audio/Sounds.h"
#include "bosses/common/BossWeapon.h"
#include "bosses/common/Switcher.h"
#include "core/KeepRelativePosition.h"
#include "core/VaskMath.h"
#include "core/VaskUtil.h"
#include "core/time/Waits.h"
#include "core/types/SoundFxLabel.h"
#include "engine/animation/Animator.h"
#include "engine/particles/ParticleSystem.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/Weapon.h"
#include "wingmen/WingmanManager.h"

namespace Vask {

FIELDS(Boss_Helicopter, Boss, twoRotorSpeedBase, twoRotorSpeedDive, oneRotorSpeedBase, rotorLeft, rotorRight, rotorCenter,
       rotorMini, gatlingHolderLeft, gatlingHolderRight, flamethrowerHolder, diveWarning, holderLeftExtended, holderRightExtended,
       holderLeftRetracted, holderRightRetracted, rocketLaunchersWingsHolder, missileHolderLeft, missileHolderRight, positionLeftMissileLauncher,
       positionRightMissileLauncher, myAnimator, moveSmoothCurve, fakeCrashSpeedCurve, fakeCrashReadjust, gatlingLeftDestruction,
       gatlingRightDestruction, wingLeftDestruction, wingRightDestruction, rocketLauncherPadsExplosion, deathEffects, smokeGatlingLeft,
       smokeGatlingRight, wingLeftDamaged, wingRightDamaged, p1RelativeStrafingCenter, p1RelativeStrafingExtend, p1StrafingKnotsMin,
       p1StrafingKnotsMax, p1StrafingAmplitude, p1SpeedBase, p1SpeedEnraged, p1EndPhaseSpeed, p1ReloadModifierEnraged, p1EnrageStartTime,
       p1EnrageMaxTime, p1TargetingSpeedBase, p1TargetingSpeedEnraged, p2RelativeStrafingCenter, p2RelativeStrafingExtend, p2SpeedBase,
       p2SpeedEnraged, p2DivingSpeed, p2ReloadModifierEnraged, p2EnrageStartTime, p2EnrageMaxTime, p2DivePrewarnTime, p2StrafeCounterMin,
       p2StrafeCounterMax, p2DivePrewarnShakeFactor, p2TargetingSpeedBase, p2TargetingSpeedEnraged, p2WiggleAngleMaxStrafing,
       p2WiggleSpeedStrafing, p3RelativeStrafingCenter, p3RelativeStrafingWidth, p3RelativeStrafingHeight, p3SpeedVertical,
       p3SpeedHorizontal, p3EnrageStartTime, p3EnrageMaxTime, spawnUnitIDs, spawnPatterns, p3spawnDurationBase, p3spawnDurationEnraged,
       p3WiggleAngleMax, p3WiggleSpeed)

static constexpr int flameSlot = 13;                // the flamethrower's slot in the second phase
static constexpr float noseDown = 180;              // degrees: the angle at which the nose points down the screen

// These counts go with fixed indexes further down: Preload takes guns 0 to 2 and weak spot 0 of
// the third phase and the first weapon in flameSlot, and P1PhaseSetup takes weak spots 0 and 1.
// Change them together. The field names are plain strings, so renaming a member means changing its
// name here as well.
BossNeeds Boss_Helicopter::Needs() const {
    return {.phases = {{.weakSpots = 2, .guns = 2, .patterns = true},
                       {.weakSpots = 2, .guns = 2, .slots = {flameSlot}, .patterns = true},
                       {.weakSpots = 1, .guns = 3}},
            .fields = {"rotorLeft", "rotorRight", "rotorCenter", "rotorMini", "gatlingHolderLeft", "gatlingHolderRight", "flamethrowerHolder",
                       "diveWarning", "holderLeftExtended", "holderRightExtended", "holderLeftRetracted", "holderRightRetracted",
                       "rocketLaunchersWingsHolder", "missileHolderLeft", "missileHolderRight", "positionLeftMissileLauncher",
                       "positionRightMissileLauncher", "myAnimator", "gatlingLeftDestruction", "gatlingRightDestruction", "wingLeftDestruction",
                       "wingRightDestruction", "rocketLauncherPadsExplosion", "deathEffects", "smokeGatlingLeft", "smokeGatlingRight",
                       "wingLeftDamaged", "wingRightDamaged"},
            .clipEvents = {"TriggerSingleRotorStart"}};
}

// The order sets the indexes: PhaseOne belongs to phases[0], PhaseTwo to phases[1] and PhaseThree
// to phases[2], and the rest of the code counts on that.
void Boss_Helicopter::GeneratePhases() {
    AddPhase({.script = &Boss_Helicopter::PhaseOne});
    AddPhase({.script = &Boss_Helicopter::PhaseTwo});
    AddPhase({.script = &Boss_Helicopter::PhaseThree});
}

void Boss_Helicopter::Preload(const BossData& data, const EventData_Boss& bossEventData) {
    // The base class goes first, since the lines below already read the phases and their weapons.
    Boss::Preload(data, bossEventData);
    gatlings = PrepareShootingPatternWeapons(0);
    rockets = PrepareShootingPatternWeapons(1);
    for (const Ref<BossWeapon>& rocket : rockets.weapons)
        if (rocket) rocket->shootingHandler->ToggleShooting(false, false);
    p2Flamethrower = phases[1].WeaponsInSlot(flameSlot).front();
    p2Flamethrower->shootingHandler->SetStartingTime(0, true);
    p2Flamethrower->shootingHandler->ToggleShooting(false, false);

    // The order of the third phase's guns matters: the flamethrower is 0, the missile launchers
    // are 1 and 2.
    const std::vector<Ref<BossWeapon>>& last = phases[2].bossWeaponUnits;
    p3Flamethrower = last[0];
    missileLauncherWeapons = {last[1], last[2]};
    helicopterHull = phases[2].weakSpotList[0];
    for (const Ref<BossWeapon>& weapon : last) {
        weapon->defaultWeapon()->automaticPrewarmControl = false;
        // Each hold keeps its weapon from firing. They are stored in the order of the guns, so the
        // same index finds a weapon and its hold.
        foldedPods.push_back(weapon->Hold(Freedom::FIRE));
    }

    // Works on the gatlings, so it has to be made after they have been prepared above.
    shootingPatternModule = ShootingPatternModule(gatlings, timeRef);
    spawnModule = SpawnModule(spawnUnitIDs, 4, spawnPatterns, timeRef, faction, false);
    positionLeftMissileLauncher->Initialize();
    positionRightMissileLauncher->Initialize();
    // As a child of the helicopter, the anchor moves and turns with it. With the nose down the
    // screen, a local y of -3 lies towards the upper edge.
    internalSoundAnchor = SceneObject::Make("SoundAnchor", object);
    internalSoundAnchor->SetLocalPosition({0, -3, 0});
}

void Boss_Helicopter::Spawn(ALTITUDE* spawnAltitude) {
    Boss::Spawn(spawnAltitude);
    ChooseTarget();
    PlayIdleSound(SoundFxLabel::BossIdle);
    rotorSpeedCurrent = twoRotorSpeedBase;
}

void Boss_Helicopter::Tick() {
    Boss::Tick();
    // The rotors turn here and not in the phase scripts, so they keep turning through transitions
    // too.
    TurnRotors();
}

// ---- the gatlings

Routine Boss_Helicopter::PhaseOne() {
    P1PhaseSetup();
    co_await FlyTo(InBattleArea(p1RelativeStrafingCenter), p1SpeedBase);
    // One P1Action a frame. The gatlings and their patterns run only in this loop, so nothing aims
    // them during the flights before and after it.
    for (; !phases[0].AllWeakspotsDestroyed(); co_await NextFrame()) P1Action();
    // Started but not awaited: the parts move while the helicopter flies on. The phase ends with
    // the flight, whether or not the effect has finished.
    Start(P1WeaponTransitionEffect());
    co_await FlyTo(InBattleArea(p2RelativeStrafingCenter), p1EndPhaseSpeed);
}

void Boss_Helicopter::P1PhaseSetup() {
    rotorSpeedCurrent = twoRotorSpeedBase;
    strafingKnotsCurrent = p1StrafingKnotsMin;
    enrageModule.Reset(p1EnrageStartTime, p1EnrageMaxTime);
    // Weak spot 0 must be the left gatling and weak spot 1 the right one, or the wrong side
    // breaks.
    const std::vector<Ref<WeakSpot>>& guns = phases[0].weakSpotList;
    guns[0]->healthHandler->OnDeath.Add(this, &Boss_Helicopter::GatlingLeftDestroyed);
    guns[1]->healthHandler->OnDeath.Add(this, &Boss_Helicopter::GatlingRightDestroyed);
}

void Boss_Helicopter::P1Action() {
    // Has to come first, because the strafing and the aiming below use the speeds that it sets.
    UpdateRage({p1SpeedBase, p1SpeedEnraged}, {p1TargetingSpeedBase, p1TargetingSpeedEnraged}, p1ReloadModifierEnraged);
    // Mixes two settings: x is how far to go to each side, y is the height around which the path
    // waves.
    const Vec2 reach = InBattleArea({p1RelativeStrafingExtend, p1RelativeStrafingCenter.y});
    // The function returns the direction for the next frame and leaves strafeRight alone, so a
    // difference means that a side has been reached. Only then may the number of knots change: the
    // wave is at its middle height there for any whole number, so the path does not jump.
    const bool turns = strafeRight != StrafingExtraSmooth(currentMaxSpeed, reach, strafingKnotsCurrent, p1StrafingAmplitude);
    if (turns) {
        strafeRight = !strafeRight;
        strafingKnotsCurrent = engine::Random::Play().Int(p1StrafingKnotsMin, p1StrafingKnotsMax);
    }
    FaceTarget(10, 15);
    if (!currentTarget || !currentTarget->target || currentTarget->target->healthHandler->hp < 0) ChooseTarget();
    else PlayPatterns();
}

void Boss_Helicopter::LoseGatling(const Ref<Switcher>& destruction, const Effect& smoke) {
    PlayAt(SoundFxLabel::BossMgExpl, object);
    destruction->Activate();
    smoke->Play();
}

// The broken gatlings slide below the hull. Then the flamethrower comes out and, pair by pair, the rocket launchers.
Routine Boss_Helicopter::P1WeaponTransitionEffect() {
    // The right side is only started and the left one awaited. Both take 1.5 seconds, so they move
    // together and the next step follows when both are in.
    Start(MovePart(gatlingHolderRight, holderRightRetracted, 1.5f, SoundFxLabel::BossMechanics));
    co_await MovePart(gatlingHolderLeft, holderLeftRetracted, 1.5f, SoundFxLabel::BossMechanics);
    while (!Level(10)) co_await NextFrame();
    Start(MovePart(flamethrowerHolder, Vec3(0, 1, 0), 1, 0.8f, 0.2f, SoundFxLabel::BossMechanics));
    // The holders come in pairs, two neighbours in the list for the two sides. An odd one at the
    // end would stay where it is. With six holders the pairs start at 0, 0.15 and 0.3 seconds, and
    // only the third gets the sound label.
    for (std::size_t pair = 0; pair + 1 < rocketLaunchersWingsHolder.size(); pair += 2) {
        const Sound sound = pair == 4 ? Sound(SoundFxLabel::BossMechanics) : Sound();
        for (const std::size_t side : {pair, pair + 1}) Start(MovePart(rocketLaunchersWingsHolder[side], Vec3(0, 1, 0), 1, 1, 0.2f, sound));
        co_await WaitOn(*timeRef, 0.15f);
    }
}

// ---- in every phase

void Boss_Helicopter::TurnRotors() {
    const auto turn = [this](const Ref<SceneObject>& rotor, float speed) {
        if (rotor) rotor->SetLocalAngles(rotor->LocalAngles() + Vec3(0, 0, speed * DeltaTime()));
    };
    if (rotorState == RotorState::TWO_ACTIVE) {
        // The two big rotors turn in opposite directions. The small one below turns in every rotor
        // state.
        turn(rotorLeft, rotorSpeedCurrent);
        turn(rotorRight, -rotorSpeedCurrent);
    } else if (rotorState == RotorState::ONE_ACTIVE) {
        turn(rotorCenter, rotorSpeedCurrent);
    }
    turn(rotorMini, -rotorMiniSpeed);
}

// Changes the speed fast at first, then ever more slowly.
Routine Boss_Helicopter::ChangeRotorSpeed(float returnTime, float newSpeed) {
    for (float time = 0; time < returnTime; co_await NextFrame()) {
        time += DeltaTime();
        // The part is taken from what is left of the gap, not from the whole. With a returnTime of
        // 1 and frames of 0.25 seconds, the gap shrinks to 0.75, 0.375, 0.09 and 0. The course
        // therefore depends on the frame rate; ChangeRotorSpeedLinear does not have this effect.
        rotorSpeedCurrent = engine::Lerp(rotorSpeedCurrent, newSpeed, time / returnTime);
    }
}

Routine Boss_Helicopter::ChangeRotorSpeedLinear(float returnTime, float newSpeed) {
    // Remembers the first speed, so the change is even: from 400 to 800, half the time gives 600.
    const float before = rotorSpeedCurrent;
    for (Tween change(*timeRef, returnTime); change; co_await change.Next()) rotorSpeedCurrent = engine::Lerp(before, newSpeed, change.Part());
}

void Boss_Helicopter::Wiggle(float wiggleAngleMax, float wiggleSpeedTarget) {
    // Speed and width approach their goals bit by bit, so a call with other values blends in. A
    // width of 0 lets the wiggle die down, but only while the calls go on.
    wiggleSpeedCurrent = engine::MoveTowards(wiggleSpeedCurrent, wiggleSpeedTarget, 240 * DeltaTime());
    wiggleAngleMaxCurrent = engine::MoveTowards(wiggleAngleMaxCurrent, wiggleAngleMax, 30 * DeltaTime());
    wiggleTimer += DeltaTime() * wiggleSpeedCurrent;
    const float angle = std::sin(wiggleTimer) * wiggleAngleMaxCurrent;
    // Adds just the difference from the last wiggle angle: from 3 to 5 degrees it turns by 2.
    // Other turns of the body are thus kept, and the wiggle does not add up over time.
    object->SetLocalAngles(object->LocalAngles() + Vec3(0, 0, angle - std::exchange(wiggleAngle, angle)));
}

bool Boss_Helicopter::StrafingExtraSmooth(float maxSpeed, Vec2 reach, int sinKnots, float sinAmplitude) {
    constexpr float slowest = 0.1f, isThere = 0.1f, smoothTime = 0.01f;
    // Expects 0 in the middle of the way and 1 or -1 at its ends, and reads the curve at 1 and at
    // 0 there. The lower limit keeps the movement from stalling where the curve gives 0.
    const auto slowed = [&](float way) { return std::max(slowest, maxSpeed * moveSmoothCurve.Evaluate(engine::Clamp01(1 - std::abs(way)))); };
    const float side = strafeRight ? reach.x : -reach.x;
    const Vec3 from = object->Position();
    currentSpeed = VaskMath::Clamp(currentSpeed, slowest, slowed(from.x / side));
    const float x = engine::SmoothDamp(from.x, side, currentSpeed, smoothTime, maxSpeed, DeltaTime());
    // The wave crosses its middle height at both sides and at the centre. With 2 knots and a reach
    // of 8, x = 2 on the way right gives sin(pi / 2), the full amplitude up. On the way left, side
    // is negative and the same x gives the full amplitude down, so the way back mirrors the way
    // there. With 0 knots the path is level.
    const float height = reach.y + (sinKnots > 0 ? std::sin(float(sinKnots) * engine::Pi * from.x / side) * sinAmplitude : 0);
    // The climb is slower the further the height is from the middle. sinAmplitude is a divisor
    // here, so it must not be 0, even without knots.
    object->SetPosition({x, engine::MoveTowards(from.y, height, slowed((from.y - reach.y) / sinAmplitude) * DeltaTime()), 0});
    // Flips the direction within 0.1 of the side: heading right for 8, an x of 7.95 returns false.
    return strafeRight != (std::abs(x - side) <= isThere);
}

// Does one frame's turn, so call it in each frame until it returns true. That happens less than 1
// degree from straight down: 20 degrees off at 10 degrees a second take about 1.9 seconds.
bool Boss_Helicopter::Level(float degreesPerSecond) {
    Vec3 angles = object->LocalAngles();
    angles.z = engine::MoveTowardsAngle(angles.z, noseDown, degreesPerSecond * DeltaTime());
    object->SetLocalAngles(angles);
    return std::abs(engine::DeltaAngle(angles.z, noseDown)) < 1;
}

void Boss_Helicopter::FaceTarget(float degreesPerSecond, float maxAngle) {
    if (currentTarget && currentTarget->target)
        VaskUtil::RotateTowards(object, currentTarget->target->transform()->Position(), degreesPerSecond, DeltaTime(), maxAngle, noseDown);
}

// Code that reads currentTarget checks both the reference and its target first, as either may be
// empty; keep to that in new code.
void Boss_Helicopter::ChooseTarget() { currentTarget = WingmanManager::Instance()->GetRandomPlayerTarget(currentTarget.Get()); }

// Plays the gun patterns. While their signal is NEW_TARGET, a new target is chosen in every frame, so with several players the
// guns waver between them.
void Boss_Helicopter::PlayPatterns() {
    constexpr float maxAngle = 69;
    shootingPatternModule.Update();
    if (shootingPatternModule.signal == NEW_TARGET) ChooseTarget();
    // On a negative signal the gatlings keep the angle that they have.
    if (shootingPatternModule.signal < 0 || !currentTarget || !currentTarget->target) return;
    const Vec3 target = currentTarget->target->transform()->Position();
    // Turns the parent of each gatling, so the gun swings about the parent's pivot and not its
    // own.
    for (const Ref<BossWeapon>& gatling : gatlings.weapons)
        if (gatling) VaskUtil::RotateTowards(gatling->object->Parent(), target, currentTargetingSpeed, DeltaTime(), maxAngle, noseDown);
}

// In both pairs x is the calm value and y the enraged one. Call it once a frame, since it moves
// the rage on by the frame time. The factor is updated first, because Between builds on it.
void Boss_Helicopter::UpdateRage(Vec2 speed, Vec2 targetingSpeed, float reloadModifier) {
    enrageModule.UpdateEnragedFactor(DeltaTime());
    currentMaxSpeed = enrageModule.Between(speed.x, speed.y);
    currentTargetingSpeed = enrageModule.Between(targetingSpeed.x, targetingSpeed.y);
    shootingPatternModule.reloadModifier = enrageModule.Between(1, reloadModifier);
}

HeldSound Boss_Helicopter::PlayAt(SoundFxLabel label, SceneObject* source) const {
    return Sounds::Play(label, {.source = source, .alwaysHearable = true});
}

} // namespace Vask
