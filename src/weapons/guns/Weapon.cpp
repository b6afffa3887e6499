/*
 * Runs the firing cycle of one gun from frame to frame. UpdateMe turns the gun, checks what may
 * block it, counts down the first-shot delay and then hands the frame's time in steps to GoOn,
 * which either waits for a burst or goes on with one. They share a few timers and the flags
 * burstStarted, shotIncoming and firstShot. The resets and time changes act by rewriting these, so
 * the next step picks up what they leave.
 */
#include "weapons/guns/Weapon.h"

#include "audio/SoundInstance.h"
#include "audio/Sounds.h"
#include "core/time/VaskTime.h"
#include "engine/animation/Animator.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Time.h"
#include "flow/game/GameController.h"
#include "level/timeline/LevelExecutionManager.h"
#include "motion/FrameAnimator.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/WeaponHandler.h"
#include "weapons/pool/ProjectilePool.h"
#include "wingmen/FormationTarget.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"

namespace Vask {

FIELDS(Weapon, UpdateBaseMono)

// A timer is over when it is this close to 0, so that rounding does not cost a frame.
static constexpr float due = 0.0001f;
// A shot is announced this many seconds ahead.
static constexpr float notice = 1;

void Weapon::SetActive(bool active) {
    if (active) blockedCounter.Release();
    else blockedCounter.Add();
}

void Weapon::OnDeactivated() {
    weaponSFX.StopNow();
    // PrewarmRoutine ends when the object is deactivated, so it can no longer hide the warning itself.
    if (std::exchange(prewarmRoutineActive, false)) DeactivatePrewarmObject();
    UpdateBaseMono::OnDeactivated();
}

// ---- every frame

void Weapon::UpdateMe() {
    if (!MayUpdate()) return;
    // Aiming comes before the checks below, so that a weapon keeps turning while it is out of view
    // or must not fire.
    UpdateAiming();
    const ShootingHandler& handler = *internalShootingHandler;
    if (!handler.allowShootingFromOutside && !IsInView()) return;
    if (prewarmObject && !IsPrewarmActive && !prewarmRoutineActive) prewarmObject->SetActive(false);

    // Timers and shot count stay as they are, so a burst interrupted after 2 of 5 shots fires the
    // other 3 later.
    if (blockForAngle || handler.blockShooting || handler.isBlockedFromExternal() || !handler.globalShootingControl()) {
        if (burstStarted) ToggleWeaponAnimation(false, true);
        return;
    }
    if (burstStarted) ToggleWeaponAnimation(true, true);

    // This delay ignores the fire rate, and the reload does not start before it is over.
    if (initialShootingDelayTimer > due) {
        AnnounceShot(initialShootingDelayTimer);
        initialShootingDelayTimer -= VaskTime::gameplayAndFX.deltaTime;
        return;
    }
    if (firstShot) {
        shotIncoming = true;
        internalShootingHandler->WillShootSoon(0);
    }
    // One step of the cycle in each frame would be too slow for a weapon that is sped up, so it takes several. All others take
    // one, even while a cutscene is skipped: frames are longer then, and so is the longest step.
    const float longestStep = std::max(UnitDeltaTime(), engine::Time::step);
    // If both times are 0.02 s and the rate is 1.5, the frame adds 0.03 s: one step of 0.02 s runs
    // and 0.01 s is kept. The next frame then has 0.04 s and takes two steps.
    timeLeft += RateScaledDeltaTime();
    do {
        stepTime = std::min(timeLeft, longestStep);
        timeLeft -= stepTime;
        GoOn();
    } while (timeLeft >= longestStep - due);
}

// Waiting and firing never share a step: a burst that WaitForNextBurst starts fires its first shot
// in the next step, and EndBurst runs one step after the last shot.
void Weapon::GoOn() {
    if (!burstStarted) {
        WaitForNextBurst();
        if (weaponData->prewarmData.prewarmObjectDelay != 0 && prewarmObject) CheckForPrewarmActions(weaponReloadTimer);
        return;
    }
    if (weaponReloadTimer > due) shotsFiredPerBurst = shotsPerBurst;     // a reload that other code has started ends the burst
    if (IsPrewarmActive && automaticPrewarmControl) DeactivatePrewarmObject();
    if (shotsFiredPerBurst < shotsPerBurst) {
        ShootBurst();
        firstShot = false;
    } else {
        EndBurst();
    }
}

bool Weapon::MayUpdate() const {
    return doUpdate && weaponData && internalShootingHandler && isActive() && !VaskTime::isPaused && gameController &&
           gameController->levelExecutionManager && gameController->levelExecutionManager->hasStarted &&
           !(isTurretWeapon && internalShootingHandler->blockTurretShooting());
}

// aimingFunctionEnabled is written here only while a pause runs, so that a value set by other code
// is kept at other times. The fire rate shortens the pause, for turrets too: 1 s at rate 2 lasts
// 0.5 s.
void Weapon::UpdateAiming() {
    if (aimingPauseTimer > 0) {
        aimingPauseTimer -= UnitDeltaTime() * internalShootingHandler->shootingRateModifier;
        aimingFunctionEnabled = aimingPauseTimer <= 0;
    }
    if (aimingFunctionEnabled && aimingFunction) (this->*aimingFunction)();
}

float Weapon::UnitDeltaTime() const { return shootingEntity->timeRef->deltaTime; }

float Weapon::RateScaledDeltaTime() const {
    const float rate = internalShootingHandler->shootingRateModifier;
    return UnitDeltaTime() * (isTurretWeapon ? std::min(rate, 1.0f) : rate);       // turrets are never sped up
}

Vec3 Weapon::CheckPoint() const {
    const Ref<VaskModularUnit>& unit = shootingEntity->rootUnit;
    return (unit && unit->battleAreaCheckTransform ? unit->battleAreaCheckTransform.Get() : object)->Position();
}

bool Weapon::IsInView() const { return cameraSystem && cameraSystem->IsInsideGameCamera(CheckPoint()); }

// Speaks up once for each burst, since shotIncoming stays set until the burst fires or a reset
// clears it. A reload of 3 s is announced when less than 1 s is left.
void Weapon::AnnounceShot(float timer) {
    if (timer >= notice || shotIncoming || burstStarted) return;
    shotIncoming = true;
    internalShootingHandler->WillShootSoon(timer);
}

// Once the reload is over, the weapon stays here without a timer and starts its burst in the first
// step in which MayShoot agrees.
void Weapon::WaitForNextBurst() {
    if (weaponReloadTimer > due) {
        AnnounceShot(weaponReloadTimer);
        weaponReloadTimer -= stepTime;
        return;
    }
    if (!MayShoot()) return;
    sfxDone = false;
    burstStarted = true;
    aimingPauseTimer = weaponData->aimingPause;
    aimingFunctionEnabled = aimingPauseTimer <= 0;
    ToggleWeaponAnimation(true, false);
}

// Without an enemy at the unit's altitude, alwaysAllowShooting alone decides; fireState and
// weaponReady are not asked. Needs gameController and internalShootingHandler, which MayUpdate has
// tested when the cycle gets here.
bool Weapon::MayShoot() const {
    const ShootingHandler& handler = *internalShootingHandler;
    const Ref<ActiveBattleParticipants>& participants = gameController->activeBattleParticipants;
    const bool hasEnemies = ignoreEnemiesOnAltitudeForShooting ||
                            (participants && participants->EnemiesPresent(shootingEntity->faction, shootingEntity->altitude));
    if (!hasEnemies) return handler.alwaysAllowShooting;
    return handler.fireState && handler.globalShootingControl() && weaponReady && shootingEntity->weaponHandler &&
           shootingEntity->weaponHandler->IsEnabled();
}

void Weapon::ShootBurst() {
    altitude = shootingEntity->altitude;
    if (!std::exchange(sfxDone, true)) PlayBurstSound();
    shotIncoming = false;
    shotsPerBurstTimer = std::max(0.0f, shotsPerBurstTimer - stepTime);
    // At most one shot leaves in a step. With 3 shots, a delay of 0.1 s and steps of 0.02 s, steps
    // 1, 6 and 11 fire if the timer starts at 0.
    if (shotsPerBurstTimer > due || shotsFiredPerBurst >= shotsPerBurst) return;
    ++shotsFiredPerBurst;
    Shoot(false);
    if (shotsFiredPerBurst < shotsPerBurst) shotsPerBurstTimer = weaponData->delayBetweenShots * burstDurationModifier;
    else weaponSFX.End(object);
}

void Weapon::PlayBurstSound() {
    if (!weaponData->singleWeaponSound || !useSound || weaponSFX.IsPlaying()) return;
    weaponSFX = Sounds::PlayWeapon(weaponData->soundEffect, {.source = object, .alwaysHearable = weaponData->alwaysHearable});
}

// The speed goes back to 1 because ToggleWeaponAnimation may have left it at 0, which would keep
// the animator frozen.
void Weapon::RestAnimation() {
    if (weaponAnimator) {
        weaponAnimator->SetBool("isShooting", false);
        weaponAnimator->speed = 1;
    }
    if (weaponFrameAnimator) weaponFrameAnimator->onHold = true;
}

void Weapon::EndBurst() {
    RestAnimation();
    burstStarted = false;
    ResetWeaponAndReload(false, false);
    if (weaponData->changeDirection) weaponTurningClockwise = !weaponTurningClockwise;
}

// pausePurpose marks a mere halt or resumption, after which the animation goes on where it stopped
// instead of starting anew.
void Weapon::ToggleWeaponAnimation(bool animationOn, bool pausePurpose) {
    if (!animationOn) {
        if (weaponAnimator) weaponAnimator->speed = 0;
        if (weaponFrameAnimator) weaponFrameAnimator->onHold = true;
        return;
    }
    constexpr float fastest = 5;        // shots a second that the animation can follow
    // A weapon with single shots animates at the pace of its reload. A delay of 0.1 s gives 10
    // shots a second, cut to 5; a reload of 2 s gives 0.5, which weaponFrameAnimator raises to 1.
    const float rate = 1 / (shotsPerBurst < 2 ? weaponReloadTime : weaponData->delayBetweenShots);
    if (weaponAnimator) {
        if (!pausePurpose) weaponAnimator->SetBool("isShooting", true);
        weaponAnimator->speed = std::min(rate, fastest);
    }
    if (!weaponFrameAnimator) return;
    weaponFrameAnimator->onHold = false;
    if (pausePurpose) return;
    weaponFrameAnimator->framesPerSecond = std::clamp(rate, 1.0f, fastest);
    weaponFrameAnimator->ResetAnimation(true);
}

// ---- resets

void Weapon::Renew() {
    if (!weaponData) return;
    SetupTimers();
    StartAiming();
    RestAnimation();
    DeactivatePrewarmObject();
    burstStarted = sfxDone = shotIncoming = blockForAngle = false;
    firstShot = aimingFunctionEnabled = true;
    aimingPauseTimer = 0;
}

// burstStarted is left alone: if this is called in mid-burst, GoOn sees the running reload, ends
// the burst and draws a new reload time. With a reload of 2 s and a reloadRandomTime of 0.5, the
// timer starts between 2 and 2.5 s.
void Weapon::ResetWeaponAndReload(bool usePrewarm, bool withInitialDelay) {
    shotsPerBurstTimer = 0;
    shotsFiredPerBurst = 0;
    weaponReloadTimer = weaponReloadTime + engine::Random::Play().Float(0, reloadRandomTime);
    if (usePrewarm) weaponReloadTimer = std::max(weaponReloadTimer, prewarmDelay);
    if (withInitialDelay) ResetInitialDelay();
    DeactivatePrewarmObject();
}

void Weapon::ResetWeaponAndShoot(bool useStartDelay, bool usePrewarm) {
    sfxDone = burstStarted = shotIncoming = false;
    shotsPerBurstTimer = weaponReloadTimer = 0;
    shotsFiredPerBurst = 0;
    // A weapon with a warning gives up firstShot, since UpdateMe would otherwise announce its shot
    // with 0 seconds while the warning still runs.
    firstShot = !(prewarmDelay > 0 && prewarmObject);
    initialShootingDelayTimer = useStartDelay ? initialShootingDelay : 0;
    DeactivatePrewarmObject();
    if (!usePrewarm) return;
    weaponReloadTimer = prewarmDelay;
    CheckForPrewarmActions(prewarmDelay);
}

void Weapon::UseShortenedReloadTime(bool withPrewarm) {
    constexpr float soon = 0.2f;
    // Clearing burstStarted keeps GoOn from calling EndBurst, which would replace the short wait
    // with a full reload.
    burstStarted = shotIncoming = false;
    shotsPerBurstTimer = 0;
    shotsFiredPerBurst = 0;
    weaponReloadTimer = withPrewarm ? std::max(prewarmDelay, soon) : soon;
}

// ---- times

void Weapon::ChangeWeaponReloadTime(float deltaTime, bool includeTimer, bool& lowestReached) {
    const float wanted = weaponReloadTime + deltaTime;
    // With a default of 5 s and a start delay of 1 s, the limit is 1 s. A reload time of 2 s
    // changed by -1.5 then becomes 1 s, and a timer at 1.6 s shrinks in proportion to 0.8 s,
    // whatever includeTimer says. The caller has to clear lowestReached beforehand.
    const float lowest = (currentReloadTime - initialShootingDelay) * 0.25f;
    if (wanted < lowest) {
        lowestReached = true;
        if (weaponReloadTime > 0) weaponReloadTimer *= lowest / weaponReloadTime;
        weaponReloadTime = lowest;
        return;
    }
    weaponReloadTime = std::min(wanted, currentReloadTime);
    if (includeTimer) weaponReloadTimer = std::max(0.0f, std::min(weaponReloadTimer + deltaTime, weaponReloadTime));
}

// The default is scaled as well, otherwise ChangeWeaponReloadTime would cut a lengthened time back
// to the old default.
void Weapon::ModifyReloadTime(float reloadTimeModifier, bool includeTimer) {
    weaponReloadTime *= reloadTimeModifier;
    currentReloadTime *= reloadTimeModifier;
    if (includeTimer) weaponReloadTimer *= reloadTimeModifier;
}

void Weapon::SetResetReloadTime(float reloadTime) {
    SetReloadTime(reloadTime);
    weaponReloadTimer = reloadTime;
}

void Weapon::ModifyDefaultReloadTimeAndReset(float modifier) {
    if (!weaponData || !internalShootingHandler) return;
    internalShootingHandler->reloadExtraTime = modifier;
    SetReloadTime(std::max(0.1f, weaponData->timeToReload + modifier));
    ResetWeaponAndShoot(true, true);
}

void Weapon::UseSpecificStartDelay(float startDelay, bool setInitial) {
    initialShootingDelayTimer = startDelay;
    if (!setInitial) return;
    initialShootingDelay = startDelay;
    weaponReloadTimer = weaponReloadTime + startDelay;
}

void Weapon::UpdateWeaponValues(float newReloadTime, int newShotsBeforeReload, WeaponData* newWeaponData) {
    SetReloadTime(newReloadTime);
    shotsFiredPerBurst = shotsPerBurst = newShotsBeforeReload;      // ends the burst, or leaves out the next one
    if (!newWeaponData) return;
    ForgetProjectileName();
    weaponData = newWeaponData;
}

} // namespace Vask
