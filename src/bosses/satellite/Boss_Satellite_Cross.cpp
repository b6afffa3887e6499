/*
 * Runs the second phase as a coroutine: it sets up, flies to the start position while the weapons
 * unfold, then makes one update per frame until the phase's weak spots are destroyed. Each update
 * first derives speeds from the enrage factor, then reads the shooting pattern's signal, which
 * steers the gun and switches two small state machines, one for turning the body and one for
 * flickering the rays. Both run later in the same frame, so the order of the calls matters. The
 * lists of weak spots and ray guns share their indices.
 */
#include "bosses/satellite/Boss_Satellite.h"

#include "audio/SoundInstance.h"
#include "audio/Sounds.h"
#include "bosses/common/BossWeapon.h"
#include "core/time/Waits.h"
#include "core/types/SoundFxLabel.h"
#include "engine/animation/Animator.h"
#include "engine/draw/SpriteRenderer.h"
#include "motion/MotionHandler.h"
#include "motion/motions/FollowSplineMotion.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "weapons/beams/LaserBeam.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/Weapon.h"
#include "weapons/guns/WeaponHandler.h"

/// The second phase: four rays form a cross and turn with the satellite's body. A gun in the middle turns on its own.
namespace Vask {

Routine Boss_Satellite::Phase2() {
    P2PhaseSetup();
    SetupMovementAction({0, 0}, InBattleArea(p2IntroPosition), p2IntroSpeed);
    // The fight waits for two independent things, the arrival and the event of the gun's animation
    // clip. MovementAction goes on being called after the arrival until the gun is ready too.
    for (bool hasArrived = false; !hasArrived || !gunUnfolded; co_await NextFrame()) hasArrived = MovementAction();
    motionHandler->StandStill(false);
    for (; !phases[1].AllWeakspotsDestroyed(); co_await NextFrame()) P2Action();
}

void Boss_Satellite::P2PhaseSetup() {
    enrageModule.Reset(p2EnrageStartTime, p2EnrageMaxTime);
    shootingPatternModule.Reset(p2Weapons);
    p2LaserTurningState = LaserTurningState::PAUSE;
    p2LaserTurnPausecurrent = p2LaserTurnPauseBase;
    p2FlickerLasersState = ShortState::PREWARN;
    // Without a base speed, the motion is taken away. A spline motion is reset, while for a motion
    // of another kind the cast yields null and nothing is changed.
    if (p2SpeedBase <= 0) motionHandler->UnregisterCurrentBaseMotion();
    else if (auto* way = dynamic_cast<FollowSplineMotion*>(motionHandler->GetCurrentBaseMotion().get())) way->ResetButWithoutSpawnPosition();
    ChangeIdleSound(SoundFxLabel::BossIdle2);
    Start(P2UnfoldWeapons());
}

// Runs beside Phase2. The cross unfolds first, the gun begins two seconds later, and the rays are
// lit after 2.5 seconds in all.
Routine Boss_Satellite::P2UnfoldWeapons() {
    for (std::size_t i = 1; i < laserUnfoldAnimation.size(); ++i) laserUnfoldAnimation[i]->speed = 1;
    Sounds::Play(SoundFxLabel::BossMechanics, {.source = body});
    co_await WaitOn(*timeRef, 2);
    gunUnfoldAnimation->speed = 1;
    Sounds::Play(SoundFxLabel::BossPrewarm, {.source = body});
    co_await WaitOn(*timeRef, 0.5f);
    // The weak spots may be destroyed during the waits. Without this check, the rays and their
    // looping sound would start in a phase that is already over.
    if (!phases[1].AllWeakspotsDestroyed()) P2LightLasers();
}

void Boss_Satellite::P2LightLasers() {
    for (const Ref<BossWeapon>& laser : p2LaserWeapons) {
        laser->shootingHandler->ToggleShooting(true, false);
        laser->weaponHandler->ResetAllWeaponShootingTimings(false);
        laser->Fire();
    }
    // The handle is kept because the sound is a loop, which P2KeepLasersBurning or P2PhaseEnded
    // must end.
    p2LaserSound = Sounds::Play(SoundFxLabel::BossElectricLoop, {.source = body, .alwaysHearable = true});
}

void Boss_Satellite::P2Action() {
    const float step = DeltaTime();
    P2Enrage(step);
    P2ShootingControl(step);
    P2TurnLasersControl(step);
    P2FlickerLasersControl(step);
    P2KeepLasersBurning();
}

// Fires a ray again if it has gone out, unless its weak spot is destroyed. Rays go out whenever the boss is kept from firing.
void Boss_Satellite::P2KeepLasersBurning() {
    bool anyBurns = false;
    for (std::size_t i = 0; i < p2Lasers.size(); ++i) {
        if (p2Lasers[i]->healthHandler->IsDead()) continue;
        anyBurns = true;
        BossWeapon& laser = *p2LaserWeapons[i];
        // Only active beams count, so a gun whose beams are all switched off fires anew, and a ray
        // that still burns is not fired twice.
        if (!laser.defaultWeapon()->object->GetInChildren<LaserBeam>(engine::ActiveOnly)) laser.Fire();
    }
    if (!anyBurns) p2LaserSound.End(body.Get());
}

void Boss_Satellite::P2Enrage(float deltaTime) {
    enrageModule.UpdateEnragedFactor(deltaTime);
    motionHandler->baseSpeed = enrageModule.Between(p2SpeedBase, p2SpeedEnraged);
    shootingPatternModule.reloadModifier = enrageModule.Between(1, p2ReloadModifierEnraged);
    p2WeaponRotationSpeedCurrent = enrageModule.Between(p2WeaponRotationSpeedBase, p2WeaponRotationSpeedEnraged);
    p2LaserFlickeringDurationCurrent = enrageModule.Between(p2LaserFlickeringDuration, p2LaserFlickeringDurationEnraged);
    p2LaserTurnPausecurrent = enrageModule.Between(p2LaserTurnPauseBase, p2LaserTurnPauseEnraged);

    const float reload = enrageModule.Between(1, p2WeaponReloadTimeModifierEnraged);
    // The guns get only the change since the last frame, because this runs in every frame and the
    // full factor would pile up. If the factor goes from 1 to 1.5 and then to 2, the changes are
    // 1.5 and 1.33, whose product is 2.
    const float change = reload / std::exchange(p2WeaponReloadTimeModifierCurrent, reload);
    for (const Ref<BossWeapon>& gun : p2Weapons.weapons)
        if (gun) gun->defaultWeapon()->ModifyReloadTime(change, false);
}

// ---- the gun

void Boss_Satellite::P2ShootingControl(float deltaTime) {
    constexpr float quarterTurnSpeed = 180, spinFactor = 1.5f, fullTurn = 360;
    shootingPatternModule.Update();
    const int signal = shootingPatternModule.signal;
    const bool hasBegun = shootingPatternModule.SignalBegan(signal);
    SceneObject& gun = *p2LaserGunAnchor;
    // This switch serves the signals that act for as long as they last. The signals that reach its
    // default act once, in the switch below, in their first frame.
    switch (signal) {
        case NEW_TARGET: ChooseNewTarget(); [[fallthrough]];
        case GUN_TARGETING: return RotateTowardsTarget(gun, p2WeaponRotationSpeedCurrent);
        case GUN_QUARTER_ROTATION:
        case GUN_QUARTER_ROTATION_COUNTER: {
            // The names of the two signals are swapped: GUN_QUARTER_ROTATION turns the gun counterclockwise.
            const bool isCounter = signal == GUN_QUARTER_ROTATION;
            if (hasBegun) SetNextQuarterTarget(isCounter);
            // One direction has the fixed speed of 180 degrees per second, half a second for a
            // quarter. The other depends on the enrage: at 30 degrees per second, a quarter takes
            // three seconds.
            return RotateTowards(&gun, p2QuarterTarget.Get(), isCounter ? quarterTurnSpeed : p2WeaponRotationSpeedCurrent, deltaTime);
        }
        case GUN_360_ROTATION: {
            if (hasBegun) p2AngleCounter = 0;
            // The last step is cut to what is left, so the gun turns by exactly 360 degrees at any
            // frame rate. At 30 degrees per second, the factor gives 45, and the turn takes eight
            // seconds.
            const float step = std::min(p2WeaponRotationSpeedCurrent * deltaTime * spinFactor, fullTurn - p2AngleCounter);
            gun.SetLocalAngles(gun.LocalAngles() + Vec3(0, 0, step));
            p2AngleCounter += step;
            return;
        }
        case QUARTER_POS_12:
        case QUARTER_POS_3:
        case QUARTER_POS_6:
        case QUARTER_POS_9:
            if (hasBegun) {
                // Relies on the four signals standing in clockwise order in the enum, like the
                // points in PlaceQuarterTarget: QUARTER_POS_6 gives 2.
                p2QuarterIndex = signal - QUARTER_POS_12;
                PlaceQuarterTarget();
            }
            return RotateTowards(&gun, p2QuarterTarget.Get(), p2WeaponRotationSpeedCurrent, deltaTime);
        default: break;
    }
    if (!hasBegun) return;
    switch (signal) {
        case BODY_ROTATION_CLOCKWISE:
        case BODY_ROTATION_COUNTER: return P2PrepareLasersToRotate(signal == BODY_ROTATION_CLOCKWISE);
        case FLICKER_LASER:
            p2FlickerLasersTimer = 0;
            p2FlickerLasersState = ShortState::PREWARN;
            return;
        case BODY_ROTATION_PAUSE:
            p2TurnLasersTimer = 0;
            p2LaserTurningState = LaserTurningState::PAUSE;
            return;
        case BODY_ROTATION_SHIVER:
            p2ShiverAngleCounter = 0;
            p2LaserTurningState = LaserTurningState::SHIVER;
            return;
        default: return;
    }
}

void Boss_Satellite::SetNextQuarterTarget(bool counterRotation) {
    // The point is placed before the index moves on, so each call uses the index that the call
    // before it, or a QUARTER_POS signal, has left.
    PlaceQuarterTarget();
    // Adding 3 modulo 4 is one step back without a negative index: 0 becomes 3, from 12 to 9
    // o'clock.
    p2QuarterIndex = (p2QuarterIndex + (counterRotation ? 3 : 1)) % 4;
}

void Boss_Satellite::PlaceQuarterTarget() const {
    // The distance keeps the gun's direction nearly straight wherever the boss flies: 10 units off
    // the axis change it by less than one degree.
    constexpr float farOut = 666;
    constexpr Vec3 quarters[] = {{0, farOut, 0}, {farOut, 0, 0}, {0, -farOut, 0}, {-farOut, 0, 0}};
    p2QuarterTarget->SetPosition(quarters[p2QuarterIndex]);
}

// ---- the cross

void Boss_Satellite::P2PrepareLasersToRotate(bool clockwise) {
    // Only noted here. P2TurnLasersControl takes it over while TURNING, so a pause or shiver ends
    // first.
    p2nextTurningDirection = clockwise;
    for (const Ref<engine::SpriteRenderer>& light : lightSmallPrewarnSignals) light->color.a = 1;
    lightSmallPrewarnSignals.front()->color.a = 0;
}

void Boss_Satellite::P2TurnLasersControl(float deltaTime) {
    const auto destroyed = float(std::ranges::count_if(p2Lasers, [](const Ref<WeakSpot>& laser) { return laser->healthHandler->IsDead(); }));
    const auto turn = [&](float baseSpeed, bool clockwise) {
        // Each destroyed weak spot makes the cross faster: with two gone, 10 + 2 * 1 = 12 degrees
        // per second. During a reset the angle is 0, so a shiver makes no progress either.
        const float angle = resettingRotation ? 0 : (baseSpeed + p2DestroyedLaserSpeedUpValue * destroyed) * deltaTime;
        body->SetLocalAngles(body->LocalAngles() + Vec3(0, 0, clockwise ? angle : -angle));
        return angle;
    };
    switch (p2LaserTurningState) {
        case LaserTurningState::TURNING:
            p2BaseRotationClockwise = p2nextTurningDirection;
            turn(p2BaseRotationSpeed, p2BaseRotationClockwise);
            return;
        case LaserTurningState::PAUSE:
            if ((p2TurnLasersTimer += deltaTime) >= p2LaserTurnPausecurrent) p2LaserTurningState = LaserTurningState::TURNING;
            return;
        case LaserTurningState::SHIVER:
            // The shiver is a short swing against the last direction at double base speed. With
            // all rays intact, 10 degrees at 20 per second take half a second.
            p2ShiverAngleCounter += turn(2 * p2BaseRotationSpeed, !p2BaseRotationClockwise);
            if (p2ShiverAngleCounter >= p2ShiverAngle) p2LaserTurningState = LaserTurningState::TURNING;
            return;
    }
}

// One cycle is a shaking warning, the flicker, then rest. The signal FLICKER_LASER starts it anew
// from any state.
void Boss_Satellite::P2FlickerLasersControl(float deltaTime) {
    constexpr float warning = 0.333f, shake = 0.5f;
    p2FlickerLasersTimer += deltaTime;
    switch (p2FlickerLasersState) {
        case ShortState::PREWARN:
            if (p2FlickerLasersTimer < warning) return Shake(Vec3(engine::Random::Play().InsideDisc() * shake, 0));
            Shake(Vec3(0));
            for (const Ref<BossWeapon>& laser : p2LaserWeapons)
                laser->weaponHandler->FlickerAllLasers(false, p2LaserFlickerCount, p2LaserFlickeringDurationCurrent);
            // Starts over so that ACTIVE measures the flicker alone, without the warning.
            p2FlickerLasersTimer = 0;
            p2FlickerLasersState = ShortState::ACTIVE;
            return;
        case ShortState::ACTIVE:
            if (p2FlickerLasersTimer >= p2LaserFlickeringDurationCurrent) p2FlickerLasersState = ShortState::INACTIVE;
            return;
        case ShortState::INACTIVE: return;
    }
}

void Boss_Satellite::Shake(Vec3 newShake) {
    // Moves the parts by the difference to the last offset, so their other movement is kept and a
    // shake of zero restores them. From 0.3 to -0.1, they move by -0.4.
    const Vec3 change = newShake - std::exchange(p2FlickerLaserShake, newShake);
    for (const Ref<SceneObject>& part : {body, p2LaserGunAnchor}) part->SetPosition(part->Position() + change);
}

// Puts out the rays whose weak spots are destroyed. The gun `p2LaserWeapons[i]` belongs to the weak spot `p2Lasers[i]`.
void Boss_Satellite::DestroyLaser(int) {
    // Checks all weak spots instead of using the argument, so rays already put out are handled
    // again.
    for (std::size_t i = 0; i < p2Lasers.size(); ++i)
        if (p2Lasers[i]->healthHandler->IsDead()) p2LaserWeapons.at(i)->weaponHandler->DisableParentedProjectiles(false);
}

void Boss_Satellite::P2PhaseEnded() {
    motionHandler->StandStill(true);
    // The phase may end during a warning, and the offset would otherwise stay in both parts.
    Shake(Vec3(0));
    gunUnfolded = false;
    p2LaserSound.End(body.Get());
    SilenceCurrentPhase();
    P3PrewarmLightToggle(false);
    Start(ResetBodyRotation());
    Start(MoveToFinalEndPosition());
}

// The pause is tested first, so the boss does not move while the game is paused.
Routine Boss_Satellite::MoveToFinalEndPosition() {
    SetupMovementAction({0, 0}, InBattleArea(p3IntroPosition), p3IntroSpeed);
    while (VaskTime::isPaused || !MovementAction()) co_await NextFrame();
}

} // namespace Vask
