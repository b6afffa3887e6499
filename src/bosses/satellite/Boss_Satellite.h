#pragma once

#include "bosses/common/Boss.h"
#include "bosses/common/BossLine.h"
#include "bosses/common/EnrageModule.h"
#include "bosses/common/ShootingPatternModule.h"
#include "bosses/common/SpawnModule.h"
#include "engine/base/Curve.h"

#include <array>

namespace engine {
class ParticleSystem;
class SpriteRenderer;
}

namespace Vask {

enum class SoundFxLabel : std::int32_t;

/// A telephone exchange in orbit. In its first phase, it aims a ray, and turns two wings, of four solar collectors each, like a
/// windmill. In the second, a cross of four rays turns with its body, and a gun fires from the middle. In the last, its horns
/// fire, it sends waves that end when they hit one of the small satellites that it calls, and a countdown runs: at zero, the boss
/// kills everybody. Angles are in degrees, times in seconds. In positions, 0 is the middle of the battle area and 1 its edge.
class Boss_Satellite : public Boss {
public:
    enum class ActionState : std::uint8_t { RELOADING, PREWARM, TARGETING, ACTIVE, DEACTIVATED };
    enum class ShortState : std::uint8_t { INACTIVE, PREWARN, ACTIVE };
    enum class LaserTurningState : std::uint8_t { TURNING, PAUSE, SHIVER };
    static constexpr float BODY_ROTATION_RESET_SPEED = 60;

    // ---- its parts
    Ref<SceneObject> body, panels, p2LaserGunAnchor;
    Ref<engine::Animator> wingLeft, wingRight, gunUnfoldAnimation;
    std::vector<Ref<engine::Animator>> laserUnfoldAnimation;            // that of the first phase's ray, then those of the cross
    std::vector<Ref<SceneObject>> p3Antenna;                            // each slides 1.8 units towards its parent to unfold
    std::vector<Ref<SceneObject>> countdownLamps;                       // a lamp goes out with each step of the countdown
    std::vector<Ref<engine::SpriteRenderer>> lightSmallPrewarnSignals;
    Ref<engine::SpriteRenderer> lightCentralPrewarnSignal;
    Ref<Switcher> death;
    Ref<engine::ParticleSystem> wingLeftEjectFx, wingRightEjectFx, bigBangPowerUpFx, finalExplosionPrepFX, finalExplosionBang;
    Ref<SceneObject> bigBangScreenFx;
    std::vector<Ref<SceneObject>> toRemoveDuringDeath;

    // ---- collectors and ray
    Vec2 p1IntroPosition{0, 0};
    float p1IntroSpeed = 4;
    float p1EnrageStartTime = 10, p1EnrageMaxTime = 20;
    float p1SpeedBase = 2, p1SpeedEnraged = 4;
    float p1LaserPauseBase = 4, p1LaserPauseEnrage = 2;
    float p1LaserShootingDuration = 2, p1LaserTargetingDuration = 2;
    float p1LaserRotationTargetingSpeedBase = 90, p1LaserRotationTargetingSpeedEnraged = 240;
    float p1PanelRotationSpeedBase = 90, p1PanelRotationSpeedEnraged = 180;
    float p1PanelPauseBase = 6, p1PanelPauseEnrage = 3.5f;
    /// Factor of the wings' speed. The curve is read from 0 to 1 while the wings turn by 360 degrees between two pauses.
    engine::Curve smothInOut = engine::Curve::EaseInOut();

    // ---- the cross
    Vec2 p2IntroPosition{0, 0};
    float p2IntroSpeed = 4;
    float p2EnrageStartTime = 10, p2EnrageMaxTime = 20;
    float p2SpeedBase = 4, p2SpeedEnraged = 4;                          // 0: the boss stays where it is
    float p2ReloadModifierEnraged = 2;
    float p2BaseRotationSpeed = 10, p2DestroyedLaserSpeedUpValue = 1;
    float p2WeaponRotationSpeedBase = 30, p2WeaponRotationSpeedEnraged = 90;
    float p2WeaponReloadTimeModifierEnraged = 2;
    float p2LaserFlickeringDuration = 2, p2LaserFlickeringDurationEnraged = 1;
    int p2LaserFlickerCount = 3;
    float p2LaserTurnPauseBase = 1, p2LaserTurnPauseEnraged = 0.5f;
    float p2ShiverAngle = 10;

    // ---- the waves
    Vec2 p3IntroPosition{0, 0}, p3WaveStartPosition{0, 0};
    float p3IntroSpeed = 4;
    float p3EnrageStartTime = 10, p3EnrageMaxTime = 20;
    float p3SpeedBase = 4, p3SpeedEnraged = 4;
    float p3ReloadModifierEnraged = 2;
    float p3RotationTargetingSpeed = 120;
    float p3WavePrewarmDuration = 2, p3WavePrewarmDurationEnrage = 1.5f;
    int p3PrewarmBlinkCount = 3;
    std::vector<std::string> spawnUnitIDs;
    SpawnModule::Patterns spawnPatterns;
    float p3spawnDurationBase = 5, p3spawnDurationEnraged = 5;
    float bigBangCountdownDuration = 120;
    int bigBangCountdownSteps = 10;

    void Preload(const BossData& data, const EventData_Boss& bossEventData) override;
    void Spawn(ALTITUDE* spawnAltitude) override;
    void Tick() override;
    void EndCurrentPhase() override;
    BossNeeds Needs() const override;
    std::vector<std::string> specialSignalNames() const override;
    SceneObject* FocusPoint() const override { return body.Get(); }

    // ---- events of the animation clips, passed on by SateliteAnimatorHelper
    void PanelsReady() { panelSignalGiven = true; }
    void GunUnfoldedSignal() { gunUnfolded = true; }

    /// The CollisionAbortRule of the boss's weak spots: they do not hurt units and shots that fight all sides, such as mines.
    /// Mines can still hurt the weak spots.
    bool NoMineCollision(const Collider& ownCollider, const Collider& otherCollider) const;
    /// Returns whether the wings are turning, or are about to turn.
    bool WingsSwing() const { return currentPhaseIndex == 0 && p1PanelState != ActionState::RELOADING; }
    /// Seconds until the big bang.
    float bigBangTimer = 0;

protected:
    void GeneratePhases() override;

private:
    engine::Blocks savedSquad;      // keeps the squad unhurt once the satellite has lost

    enum Signal { NEW_TARGET, GUN_TARGETING, GUN_QUARTER_ROTATION, GUN_QUARTER_ROTATION_COUNTER, GUN_360_ROTATION, BODY_ROTATION_CLOCKWISE,
                  BODY_ROTATION_COUNTER, FLICKER_LASER, WAVE_POSITION, RESUME_MOTION, WAVE_PREWARM, ROTATE_TO_TARGET, RESET_ROTATION,
                  QUARTER_POS_12, QUARTER_POS_3, QUARTER_POS_6, QUARTER_POS_9, BODY_ROTATION_PAUSE, BODY_ROTATION_SHIVER };

    // ---- in every phase
    void PrepareParts();
    static void Show(engine::ParticleSystem& effect);
    void ChooseNewTarget();
    void RotateTowardsTarget(SceneObject& toRotate, float speed) const;
    void ChangeIdleSound(SoundFxLabel label);
    Routine ResetBodyRotation();
    /// Turns the body back towards 0 degrees for one frame, not always by the shorter way.
    void TurnBodyBack();

    // ---- collectors and ray
    Routine Phase1();
    void P1PhaseSetup();
    void P1Action();
    void P1Enrage(float deltaTime);
    void P1LaserControl(float deltaTime);
    void P1PanelControl(float deltaTime);
    void P1PhaseEnded();
    Routine P1PhaseEndTransition();

    // ---- the cross
    Routine Phase2();
    void P2PhaseSetup();
    Routine P2UnfoldWeapons();
    void P2LightLasers();
    void P2Action();
    void P2KeepLasersBurning();
    void P2Enrage(float deltaTime);
    void P2ShootingControl(float deltaTime);
    void P2TurnLasersControl(float deltaTime);
    void P2FlickerLasersControl(float deltaTime);
    void Shake(Vec3 newShake);
    void SetNextQuarterTarget(bool counterRotation);
    void PlaceQuarterTarget() const;
    void P2PrepareLasersToRotate(bool clockwise);
    void DestroyLaser(int);
    void P2PhaseEnded();
    Routine MoveToFinalEndPosition();

    // ---- the waves
    Routine Phase3();
    void P3PhaseSetup();
    Routine UnfoldAntennas(Ref<SceneObject> antenna);
    void P3Action();
    void P3Enrage(float deltaTime);
    void P3CheckForWavePrewarm(float deltaTime);
    void P3PrewarmLightToggle(bool toggle);
    void P3ShootingControl(float deltaTime);
    void P3PhaseEnded();

    // ---- the end: the countdown's big bang, or the boss's defeat
    bool UpdateBigBangCountdown();
    void AnnounceStep();
    Routine BigBANG();
    void BeginBigBang();
    void Charge();
    void KillEverybody();
    Routine FinalDetonation();

    PatternWeapons p2Weapons, p3Weapons;
    ShootingPatternModule shootingPatternModule;
    EnrageModule enrageModule;
    SpawnModule spawnModule;
    bool gunUnfolded = false, panelSignalGiven = false;
    bool resettingRotation = false;             // while true, only ResetBodyRotation may turn the body

    Ref<BossWeapon> p1Laser;
    ActionState p1LaserState = ActionState::RELOADING, p1PanelState = ActionState::PREWARM;
    float p1LaserTimer = 0, p1PanelTimer = 0;
    float p1PanelRotation = 0;                  // degrees that the wings have turned since their last pause
    float p1LaserPauseCurrent = 0, p1LaserRotationTargetingSpeedCurrent = 0, p1PanelRotationSpeedCurrent = 0, p1PanelPauseCurrent = 0;

    std::vector<Ref<WeakSpot>> p2Lasers;
    std::vector<Ref<BossWeapon>> p2LaserWeapons;
    HeldSound p2LaserSound;
    float p2WeaponRotationSpeedCurrent = 0, p2LaserFlickeringDurationCurrent = 0, p2LaserTurnPausecurrent = 0;
    float p2WeaponReloadTimeModifierCurrent = 1;
    Ref<SceneObject> p2QuarterTarget;           // the gun turns towards this point, far out at 12, 3, 6 or 9 o'clock
    int p2QuarterIndex = 0;                     // 0 for 12 o'clock, then clockwise
    float p2AngleCounter = 0;
    LaserTurningState p2LaserTurningState = LaserTurningState::PAUSE;
    bool p2nextTurningDirection = false, p2BaseRotationClockwise = true;
    float p2TurnLasersTimer = 0, p2ShiverAngleCounter = 0;
    ShortState p2FlickerLasersState = ShortState::INACTIVE;
    float p2FlickerLasersTimer = 0;
    Vec3 p2FlickerLaserShake{0};

    float p3WavePrewarmTimer = 0, p3WavePrewarmStepDurationCurrent = 0;
    int p3PrewarmBlinkCounter = 0;              // how often the lights were switched, on or off
    bool p3TriggerWavePrewarm = false;
    /// For how many frames the shooting pattern has given the signal WAVE_POSITION. At the signal RESUME_MOTION, the satellite
    /// first rests for as many frames, and only then flies on.
    int p3WaveFrames = 0;
    float p3AccelerationFactor = 0;
    bool p3TargetingPlayer = false;
    float p3spawnDurationCurrent = 0;
    int bigBangStepPointer = 0;                 // the next number that the countdown announces
    std::vector<BossLine> countdownLines;       // by the number that they say
    bool bigBangTriggered = false, savedInTheLastSeconds = false;
};

} // namespace Vask
