/*
 * Stages the helicopter's feigned end, its return and its real end. FakeCrash runs beside
 * PhaseThree, so both move the helicopter in the same frames, and the swing is therefore added to
 * the position as a change, not set as a place. During the fall the animator is switched on; its
 * clip calls StartSingleRotor, which starts UnfoldMissilePods, and that releases the guns. The
 * hull can die while this is still going on, so the recovery and the rotor start both check its
 * health before they act.
 */
#include "audio/SoundInstance.h"
#include "audio/Sounds.h"
#include "bosses/common/BossWeapon.h"
#include "bosses/common/Switcher.h"
#include "bosses/helicopter/Boss_Helicopter.h"
#include "core/KeepRelativePosition.h"
#include "core/time/Waits.h"
#include "core/types/SoundFxLabel.h"
#include "engine/animation/Animator.h"
#include "motion/motions/MoveWithScrollSpeed.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/Weapon.h"
#include "weapons/guns/WeaponHandler.h"
#include "weapons/pool/ProjectilePool.h"
#include "world/camera/BattleArea.h"

namespace Vask {

// ---- the fake crash

// The helicopter bursts, loses both rotors, tumbles into the depth as if for good, and swings back. The last phase runs
// meanwhile, and moves the helicopter, too.
Routine Boss_Helicopter::FakeCrash() {
    constexpr float fall = 4, hang = 2, recovery = 4.5f, smallest = 0.6f, raiseAfter = 1.5f;
    HeldSound crashing = Sounds::Play(SoundFxLabel::BossSpecial, {.source = object});
    rocketLauncherPadsExplosion->Activate();
    // The rotors leave the helicopter's hierarchy but keep their place in the world, so the
    // tumbling and shrinking below no longer carries them along.
    for (const Ref<SceneObject>& rotor : {rotorLeft, rotorRight}) rotor->SetParent(BattleArea::Instance()->MissionRelated.Get(), engine::KeepWorld);
    co_await WaitOn(*timeRef, 0.25f);
    wingLeftDestruction->Activate();
    wingRightDestruction->Activate();
    co_await WaitOn(*timeRef, 0.4f);

    // Ends the WiggleRotor routines, which would otherwise keep circling the rotors while
    // ExpellRotor throws them away.
    rotorExpelled = true;
    Start(ExpellRotor(rotorLeft, {10, 8}));
    Start(ExpellRotor(rotorRight, {-13, -3}));
    if (idleSound) idleSound->StopSound(true);
    HeldSound returning;
    // Fall and hang last 6 seconds together. The scale sinks from 1 to 0.6 during the first 4,
    // passing 0.8 at 2 seconds; the sideways swing begins after that.
    for (float time = 0; time < fall + hang; co_await NextFrame()) {
        time += DeltaTime();
        // The animator's own enabled state makes this happen once.
        if (time >= raiseAfter && !myAnimator->IsEnabled()) {
            myAnimator->SetEnabled(true);
            returning = PlayAt(SoundFxLabel::BossMechanics, object);
        }
        Tumble(time);
        if (time < fall) {
            ScaleTo(engine::Lerp(1.0f, smallest, time / fall));
        } else {
            returning.End(object);
            SwingTo(time - fall);
        }
    }

    // The tumbling stops at an arbitrary angle, so the rest is measured as the shorter way round
    // from the wanted angle. At 300 degrees without wiggle it is 120: the recovery starts at 300,
    // passes 240 halfway and ends at 180, with no jump at the start.
    const float tumbled = engine::DeltaAngle(180 + wiggleAngle, object->LocalAngles().z);
    for (Tween back(*timeRef, recovery); back; co_await back.Next()) {
        ScaleTo(engine::Lerp(smallest, 1.0f, back.Part()));
        const float angle = 180 + engine::Lerp(tumbled, 0.0f, back.Part()) + wiggleAngle;
        // A dead hull is turned by CrashForGood, and this would overwrite that rotation. Scale and
        // swing are still brought to their end.
        if (!helicopterHull->healthHandler->IsDead()) object->SetLocalAngles({0, 0, angle});
        // Continues the curve's clock where the hang left it, from 2 to 6.5 seconds, so the curve
        // has to cover 6.5 seconds.
        SwingTo(hang + back.Part() * recovery);
    }
    crashing.StopNow();
}

// With the default curve the spin falls from 400 degrees a second to 0 within 6 seconds, about
// 1200 degrees in all.
void Boss_Helicopter::Tumble(float time) {
    constexpr float fastest = 400;
    object->SetLocalAngles(object->LocalAngles() + Vec3(0, 0, fakeCrashSpeedCurve.Evaluate(time) * fastest * DeltaTime()));
}

// Scales the helicopter and its colliders. The colliders are first set back to full size, so that those which the last phase adds
// during the fall get the same scale as the others.
void Boss_Helicopter::ScaleTo(float factor) {
    // The size is changed by a ratio to the previous factor: going from 0.8 to 0.6 passes on 0.75.
    // fakeCrashScale must therefore always hold the last factor applied.
    AdjustForNewSize(factor / std::exchange(fakeCrashScale, factor));
    colliderHandler->ResetScalingOfAllColliders();
    colliderHandler->ResizeAllColliders(factor, false);
}

// Takes back the last offset and adds the new one, so the movement from P3Action in between is
// kept. The old offset is stored as a vector because the helicopter's right side turns with it.
void Boss_Helicopter::SwingTo(float time) {
    const Vec3 offset = object->Right() * fakeCrashReadjust.Evaluate(time);
    object->SetPosition(object->Position() + offset - std::exchange(fakeCrashOffset, offset));
}

// Moves the rotor at a steady velocity for 3 seconds, or until it no longer exists; {10, 8}
// carries it about 30 units right and 24 up.
Routine Boss_Helicopter::ExpellRotor(Ref<SceneObject> rotor, Vec2 expellVector) {
    for (float time = 0; time < 3 && rotor; co_await NextFrame()) {
        time += DeltaTime();
        rotor->SetPosition(rotor->Position() + Vec3(expellVector * DeltaTime(), 0));
    }
}

void Boss_Helicopter::StartSingleRotor() {
    if (helicopterHull->healthHandler->IsDead()) return;
    rotorState = RotorState::ONE_ACTIVE;
    idleSound = PlayAt(SoundFxLabel::BossBehaviourChange, object);
    Start(UnfoldMissilePods());
    // P3PhaseSetup has already set the full base speed. Starting again from 0 lets the rotor be
    // seen speeding up.
    rotorSpeedCurrent = 0;
    Start(ChangeRotorSpeed(3, oneRotorSpeedBase));
}

// The arms take 1.5 seconds to extend and the pods 2 to turn in from 128 degrees on either side,
// so the arms are in place before the guns are released.
Routine Boss_Helicopter::UnfoldMissilePods() {
    constexpr float folded = 128;
    missileHolderLeft->SetActive(true);
    missileHolderRight->SetActive(true);
    Start(MovePart(gatlingHolderRight, holderRightExtended, 1.5f));
    Start(MovePart(gatlingHolderLeft, holderLeftExtended, 1.5f));
    HeldSound sounds[] = {PlayAt(SoundFxLabel::BossMechanics, gatlingHolderLeft.Get()),
                          PlayAt(SoundFxLabel::BossMechanics, gatlingHolderRight.Get())};
    for (Tween unfold(*timeRef, 2); unfold; co_await unfold.Next()) {
        missileHolderLeft->SetLocalAngles({0, 0, engine::Lerp(-folded, 0.0f, unfold.Part())});
        missileHolderRight->SetLocalAngles({0, 0, engine::Lerp(folded, 0.0f, unfold.Part())});
    }
    foldedPods.clear();
    // Reloads the guns, so that a warning comes before the first shots, too.
    for (const Ref<BossWeapon>& weapon : phases[2].bossWeaponUnits) weapon->weaponHandler->ResetAllWeaponShootingTimings(false);
    co_await WaitOn(*timeRef, 0.5f);
    for (HeldSound& sound : sounds) sound.End(object);
}

// ---- the third rotor

Routine Boss_Helicopter::PhaseThree() {
    P3PhaseSetup();
    for (; !phases[2].AllWeakspotsDestroyed(); co_await NextFrame()) P3Action();
}

void Boss_Helicopter::P3PhaseSetup() {
    helicopterHull->healthHandler->OnDeath.Add(this, &Boss_Helicopter::TriggerHellicopterCrash);
    rotorSpeedCurrent = oneRotorSpeedBase;
    for (const Ref<BossWeapon>& launcher : missileLauncherWeapons) {
        launcher->shootingHandler->ToggleOutsideShooting(true);
        launcher->shootingHandler->SetNewActivationDelay(0, true);
    }
    enrageModule.Reset(p3EnrageStartTime, p3EnrageMaxTime);
    ResetWiggle();
    for (const Ref<BossWeapon>& weapon : currentWeapons()) weapon->defaultWeapon()->automaticPrewarmControl = true;
}

void Boss_Helicopter::P3Action() {
    if (rotorState == RotorState::ONE_ACTIVE) PlayIdleSound(SoundFxLabel::BossIdle2);
    enrageModule.UpdateEnragedFactor(DeltaTime());
    p3accelerationTimer += DeltaTime();
    const Vec2 centre = InBattleArea(p3RelativeStrafingCenter), reach = InBattleArea({p3RelativeStrafingWidth, p3RelativeStrafingHeight});
    const Vec3 from = object->Position();
    object->SetPosition({Drift(from.x, -reach.x, reach.x, strafeRight, p3SpeedHorizontal),
                         Drift(from.y, centre.y - reach.y, centre.y + reach.y, moveStrafingHeightUp, p3SpeedVertical), 0});
    Wiggle(p3WiggleAngleMax, p3WiggleSpeed);
    AutoChangeWeaponTargetForCurrentPhase();
    spawnModule.CheckForSpawningAdds(enrageModule.Between(p3spawnDurationBase, p3spawnDurationEnraged));
}

// Moves one coordinate to and fro, slower in the phase's first second and before each turn. Returns the new value.
float Boss_Helicopter::Drift(float from, float min, float max, bool& upwards, float maxSpeed) const {
    // Reaching or passing a limit reverses the direction, so a helicopter that overshot, or starts
    // outside the range, flies back in.
    if (upwards ? from >= max : from <= min) upwards = !upwards;
    const float way = std::abs((upwards ? max : min) - from);
    // At 0.25 seconds a top speed of 4 gives 1 unit a second.
    float speed = engine::Lerp(0.0f, maxSpeed, p3accelerationTimer);
    // With 1.25 units left, the curve is read at 0.5. It has to stay above 0 at its start, or the
    // helicopter could creep towards the limit without reaching it and never turn.
    if (way <= SMOOTH_MOVEMENT_DISTANCE) speed *= moveSmoothCurve.Evaluate(way / SMOOTH_MOVEMENT_DISTANCE);
    return from + (upwards ? speed : -speed) * DeltaTime();
}

// ---- the end

void Boss_Helicopter::TriggerHellicopterCrash(int) {
    Start(ChangeRotorSpeedLinear(10, 0));
    Start(CrashForGood());
    // The guns are stopped before the screen is cleared, so they add no new shots afterwards.
    ToggleP3Weapons(false);
    spawnModule.KillAllAdds();
    ProjectilePool::Instance()->ClearScreenOfProjectiles(faction);
    idleSound.End(object);
    PlayAt(SoundFxLabel::BossCrash, object);
}

Routine Boss_Helicopter::CrashForGood() {
    colliderHandler->DisableAllColliders(false);
    co_await DeathRoutine(object, {.deathEffects = deathEffects,
                                   .deathType = DeathType::ROTATING,
                                   .deathStartPosition = Vec2(object->Position()),
                                   .finalCrashingSpeed = 480,
                                   .timeTillExplosion = 3.333f,
                                   .finalScaleModFactor = 0.2f});
    Animate("Crashed");
    object->Add<MoveWithScrollSpeed>();                 // the wreck hangs from a crane on the map
}

void Boss_Helicopter::ToggleP3Weapons(bool enabled) {
    // Both launchers are taken by index, so missileLauncherWeapons must hold at least two entries.
    for (const Ref<BossWeapon>& weapon : {missileLauncherWeapons[0], missileLauncherWeapons[1], p3Flamethrower})
        weapon->shootingHandler->ToggleShooting(enabled, false);
}

} // namespace Vask
