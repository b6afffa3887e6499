#pragma once

#include "audio/HeldSound.h"
#include "database/levels/SpawnUnitData.h"
#include "database/units/WeaponData.h"
#include "engine/base/BlockCount.h"
#include "units/VaskModularUnit.h"
#include "world/layers/IHaveRenderer.h"

#include <string>
#include <vector>

namespace engine {
class Animator;
class SpriteRenderer;
}

namespace Vask {

class BattleArea;
class CameraSystem;
class FormationTarget;
class FrameAnimator;
class GameController;
class Projectile;
class ProjectilePool;
class ShootingHandler;

/// One gun or turret of a unit. In each frame it aims, waits, and fires when its unit wants to:
///
///     first-shot delay → reload → waiting until the unit may and wants to fire → burst → reload → …
///
/// While the weapon is blocked, the cycle pauses; nothing is reset. Reload and burst run on the unit's own clock, and are sped up
/// by the shootingRateModifier of the unit's ShootingHandler. Some weapons show a warning before they fire; names call it
/// "prewarm". All times are seconds, all angles degrees.
class Weapon : public UpdateBaseMono, public IHaveRenderer {
public:
    /// A shot is at least this much faster than its shooter, in units a second at the highest altitude (less at lower ones),
    /// unless the weapon's record has `ignoreMinSpeed` or `ignoreUnitSpeed`.
    static constexpr float BULLET_MIN_SPEED = 1.5f;

    // ---- record and owner
    Ref<WeaponData> weaponData;
    Ref<IHasWeaponHandler> shootingEntity;
    Ref<ShootingHandler> internalShootingHandler;
    int hashID() const { return weaponHash; }           // hash of the record's id, for the statistics

    // ---- settings that other code may change
    bool weaponReady = false;                           // the weapon is the active one of its slot
    bool doUpdate = true;
    bool automaticPrewarmControl = true;                // if false, other code calls TriggerPrewarm
    bool ignoreEnemiesOnAltitudeForShooting = false;    // the weapon also fires when no enemy is at its altitude
    float projectileSpeed = 1;
    std::string m_ProjectileName;                       // template of the shots; if empty, the next shot takes the record's
    std::string forcedLayerName;                        // the layer for muzzle flashes; empty for the usual one
    Ref<SceneObject> visualWeaponTransform;             // the object at which muzzle flashes appear
    // The object over which the warning before a shot is drawn. Muzzle flashes are drawn over it, too, or over the aircraft if
    // the weapon belongs to one.
    Ref<IHaveRenderer> visualRenderer;

    // ---- place in the cycle
    bool burstStarted = false;
    int shotsPerBurst = 1;
    int shotsFiredPerBurst = 0;
    bool IsPrewarmActive = false;                       // true while the weapon warns of its next shot
    float initialShootingDelay = 0;
    float initialShootingDelayTimer = 0;
    float weaponReloadTime = 0;
    float weaponReloadTimer = 0;
    float shotsPerBurstTimer = 0;

    void Initialize(WeaponData* data, const WeaponSlotData& slot, IHasWeaponHandler* thingThatShoots,
                    const SpawnUnitData::TargetingInfo& targeting, bool startUpdate);
    void AllowUpdate(bool value) { doUpdate = value; }
    /// Switches the weapon off, or undoes one such call.
    void SetActive(bool active);
    /// Begins the cycle anew with the times of the weapon's record, and turns the weapon to its angle at rest. Called when the
    /// unit comes back into the fight. Other changes stay, such as another record, or aiming that is switched off.
    void Renew();
    bool isActive() const { return !blockedCounter.Blocked(); }
    bool UsesSound() const { return useSound; }
    void SetUsesSound(bool value) { useSound = value; }

    void UpdateMe() override;
    void OnDeactivated() override;

    // ---- firing
    bool MayShoot() const;
    /// Fires a projectile from each bullet position. With `forcedShot`, even a weapon that is blocked or off the battle
    /// area fires. `newShooter`, if there is one, is credited with the hits.
    void Shoot(bool forcedShot, Ref<IHasWeaponHandler> newShooter = {});
    /// Fires the projectile of one bullet position, without muzzle flash or statistics. Returns null if there is no such
    /// position or projectile.
    Projectile* ForcedSingleProjectileSpawn(int spawnInfoNr);
    Projectile* SpawnShoot(const ProjectileWeaponData& shot, const WeaponData::ProjectileSpawnInfo& spawnInfo, float shotAngle);
    /// Returns a bullet position for the weapon's present angle and size: relative to the weapon, or in the world.
    Vec3 CalculateOffset(const WeaponData::ProjectileSpawnInfo& spawnInfo, bool globalPosition) const;
    Vec3 CalculateDefaultOffset(int spawnInfoNr) const;
    /// Returns half the height of the tallest sprite on the projectile's object and its children.
    static float GetHalfProjectileHeight(const SceneObject& projectile);

    // ---- steps of the cycle, which other code may call, too
    void WaitForNextBurst();
    void ShootBurst();
    void ResetWeaponAndReload(bool usePrewarm, bool withInitialDelay);
    /// Makes the weapon ready to fire in the next frame, or after the delays that the arguments ask for.
    void ResetWeaponAndShoot(bool useStartDelay, bool usePrewarm);
    void ToggleWeaponAnimation(bool animationOn, bool pausePurpose);

    // ---- times
    void ChangeWeaponReloadTime(float deltaTime) { weaponReloadTime += deltaTime; }
    /// Changes the reload time, but keeps it between (default - initialShootingDelay) / 4 and the default. Sets `lowestReached`
    /// if the change would pass the lower limit.
    void ChangeWeaponReloadTime(float deltaTime, bool includeTimer, bool& lowestReached);
    void ResetBurstReloadTime() { shotsPerBurstTimer = weaponReloadTime; }
    float GetReloadTime() const { return weaponReloadTime; }
    void ModifyReloadTime(float reloadTimeModifier, bool includeTimer);
    void ModifyBurstTime(float modifier) { burstDurationModifier *= modifier; }
    /// Lets the weapon fire again in 0.2 s; with `withPrewarm`, after its warning if that takes longer.
    void UseShortenedReloadTime(bool withPrewarm);
    void SetResetReloadTime(float reloadTime);
    void SetReloadTime(float reloadTime) { weaponReloadTime = currentReloadTime = reloadTime; }
    void ModifyDefaultReloadTimeAndReset(float modifier);
    void UseSpecificStartDelay(float startDelay, bool setInitial);
    void ResetInitialDelay() { initialShootingDelayTimer = initialShootingDelay; }
    void SetFirstShot(bool first) { firstShot = first; }
    /// Sets reload time and shots per burst, and replaces the weapon's record unless `newWeaponData` is null.
    void UpdateWeaponValues(float newReloadTime, int newShotsBeforeReload, WeaponData* newWeaponData);
    void OverwriteProjectileSpeed(float newSpeed) { projectileSpeed = newSpeed; }

    // ---- the warning before a shot
    /// Starts the warning at once, even during a reload. Its picture stays for at least `glow` seconds, unless the weapon fires.
    void TriggerPrewarm(float glow = 0);
    void CheckForPrewarmActions(float prewarmActionTimer);
    void DeactivatePrewarmObject();

    // ---- aiming
    // Degrees of the aim, counter-clockwise from the direction of the mount. For WeaponRotationType::ContinuousGlobal, the
    // direction in the world.
    float angle = 0;
    float initialAngle = 0;                             // `angle` at rest
    bool aimingFunctionEnabled = true;                  // false while the weapon must not aim; each burst sets this anew
    bool useSyncRandomAngle = false;                    // all weapons of the unit begin with the same random angle
    float syncRandomAngle = 0;
    bool currentlyTurningClockwise = false;
    Ref<SceneObject> TurningTransform;
    Ref<SceneObject> currentTarget;

    /// Switches aiming on or off. Without aiming, the weapon turns back to its angle at rest. Never switch aiming off twice in a
    /// row, otherwise the weapon never aims again.
    void ToggleWeaponMovement(bool enabled);
    void ResetWeaponRotation();
    void ChangeInitialAngle(float newAngle, bool instant, bool adjustMinMaxAngles);
    void ForceInitialAngle(float newAngle);
    float GetInitialAngle() const { return initialAngle; }
    /// Whether the level chooses the weapon's target.
    bool UsesTargeting() const { return targetInfo.useTargeting; }
    void ChangeTarget(FormationTarget* newTarget);
    void SyncRandomAngle(float syncAngle);
    /// Whether the weapon must not fire, because it does not point at a target yet.
    bool IsBlockedForAngle() const { return blockForAngle; }

    ALTITUDE* Altitude() const override { return altitude; }
    void SetAltitude(ALTITUDE* newAltitude) override { altitude = newAltitude; }

private:
    using AimingFunction = void (Weapon::*)();

    // ---- set-up
    void SetupTimers();
    void SetupLook(const WeaponSlotData& slot);
    void SetupPrewarmObject();
    void SetupBulletPositions();
    void SetupAiming(const WeaponSlotData& slot);
    void StartAiming();
    void SetShootingAngleAttribute();
    void JoinUnit(bool startUpdate);
    float DifficultyModifiers() const;

    // ---- every frame
    bool MayUpdate() const;
    /// Returns the point of the unit that has to be in view, or on the battle area, before the weapon fires.
    Vec3 CheckPoint() const;
    bool IsInView() const;
    void UpdateAiming();
    float UnitDeltaTime() const;
    /// Returns the seconds by which this frame advances the cycle.
    float RateScaledDeltaTime() const;
    /// Takes one step of the cycle.
    void GoOn();
    void AnnounceShot(float timer);
    void EndBurst();
    void RestAnimation();
    bool MayFireFromHere() const;
    void ShowMuzzleEffects();
    void PlayBurstSound();
    void ForgetProjectileName();
    float ShotSpeed(const ProjectileWeaponData& shot);

    // ---- the warning before a shot. Functions that return a bool return true while the warning goes on.
    Routine PrewarmRoutine(float glow);
    bool PrewarmColor(float prewarmColorTimer);
    bool PrewarmObjectCheck(float prewarmActionTimer);
    void PrewarmAnimation();
    void PlayPrewarmSound();

    // ---- aiming: one function for each way to turn
    void Tracking();
    void TrackingGroundUnit();
    void TrackingGroundAndPingPong();
    void PingPong();
    void PingPongBurst();
    void ContinuousRotation();
    void ResetToInitial();

    static AimingFunction AimingFunctionOf(WeaponRotationType type);
    bool MayTurn() const;
    void StartPingPong(float phase);
    float RandomStartAngle() const;
    /// Returns the angle in the world of the object on which the weapon is mounted.
    float MountAngle() const;
    /// Turns the weapon's object, unless only its shots turn.
    void ShowAngle(float degrees);
    void FollowSweep(float target, float step);
    void ChooseFormationTarget();
    void RefreshTarget();
    void Track(bool isGroundUnit);
    /// Returns how far the weapon turns towards the target in this frame, in degrees; above 0 clockwise.
    float StepTowardsTarget();
    void ApplyTurn(float clockwiseDegrees);

    Ref<GameController> gameController;
    Ref<CameraSystem> cameraSystem;
    Ref<BattleArea> battleArea;
    Ref<ProjectilePool> projectilePool;
    ALTITUDE* altitude = nullptr;
    int weaponHash = 0;

    float difficultyDamageModifier = 0;                 // added to the damage of each shot
    float critModifier = 0;
    float critMultiplier = 2;
    float shootingEntitySpeed = 0;                      // the shooter's speed, from which the least speed of a shot is computed
    std::vector<WeaponData::ProjectileSpawnInfo> projectileSpawnInfos;
    float initialWeaponSpread = 0;                      // if the record's `spread` differs, projectileSpawnInfos are made anew
    bool missingProjectileLogged = false;

    float currentReloadTime = 0;                        // the default; other code may shorten weaponReloadTime
    float reloadRandomTime = 0;                         // each reload takes up to this much longer
    float prewarmDelay = 0;
    float burstDurationModifier = 1;
    engine::BlockCount blockedCounter;
    float stepTime = 0;                                 // seconds by which this step of the cycle advances the timers
    float timeLeft = 0;                                 // seconds of past frames that no step has used yet
    bool sfxDone = false;                               // the sound of this burst has been played
    bool shotIncoming = false;                          // the next shot was announced
    bool firstShot = true;
    bool isTurretWeapon = false;
    bool useSound = false;
    bool prewarmRoutineActive = false;

    Ref<engine::Animator> weaponAnimator;
    Ref<FrameAnimator> weaponFrameAnimator;
    Ref<SceneObject> prewarmObject;
    std::vector<Ref<engine::SpriteRenderer>> mySprites;
    HeldSound weaponSFX;                                // the sound of a whole burst
    HeldSound prewarmSound;

    AimingFunction aimingFunction = nullptr;
    AimingFunction previousAimingFunction = nullptr;
    float aimingPauseTimer = 0;
    float minAngle = 0;
    float maxAngle = 0;
    float angleDiff = -1;                               // the weapon fires only this close to its aim; 0 or below: always
    bool blockForAngle = false;
    bool wasLured = false;                              // decoys drew the aim away when the target was last checked
    float maxPingPongAngle = 0;
    float initialPingPongAngle = 0;
    float pingPongInternalAngle = 0;                    // phase of the sweep
    float angleExtent = 0;
    bool useGlobalAngle = false;
    bool weaponTurningClockwise = false;
    float wpnSlotInitialAngle = 0;
    SpawnUnitData::TargetingInfo targetInfo;
    Ref<FormationTarget> formationTarget;
    Vec3 lastTargetPosition;
};

} // namespace Vask
