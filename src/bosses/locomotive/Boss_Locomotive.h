#pragma once

#include "bosses/common/Boss.h"
#include "bosses/common/BossShredder.h"
#include "bosses/common/ShootingPatternModule.h"
#include "bosses/common/Truce.h"
#include "bosses/locomotive/MovingAnchor.h"
#include "bosses/locomotive/SignController.h"
#include "core/types/SoundFxLabel.h"

namespace engine {
class Template;
}

namespace Vask {

class SimpleCollidingObject;

/// The flying train. It crosses the screen in straight runs, then in winding ones, and loses three wagons in each of these two
/// phases. At last the locomotive fights alone, with the remaining wagons as turrets. The boss's own object stands still: only
/// the anchors that carry the locomotive and the wagons move.
class Boss_Locomotive : public Boss {
public:
    enum class LeftScreenState : std::uint8_t { INACTIVE, RESET, ENTERED };
    using Effect = Ref<engine::ParticleSystem>;

    // ---- the train. Here and below, speeds are in units a second, and durations in seconds.
    float contractionSpeed = 3;
    float acceleration = 4;
    Ref<SceneObject> firebox;                   // the part of the locomotive that flashes at a hit
    Ref<SceneObject> effectsAnchor;
    Ref<engine::Template> frontEffectPrefab, rearEffectPrefab, dockedEffectPrefab, wreckEffectPrefab;
    Effect steam, rocketEngineLeft, rocketEngineRight;
    float wagonSteamRateIncreaseFactor = 0.7f, ramSteamRateIncreaseFactor = 3;

    // ---- its runs
    Ref<engine::Template> warningSignPrefab;
    float warningSignEdgeDistance = 2;          // units of the HUD
    int horizontalEntriesBeforeVertical = 3;
    float phase1SpeedHorizontal = 10, phase1MaxSpeedHorizontal = 16, phase1SpeedVertical = 18, phase1MaxSpeedVertical = 24;
    float phase1BaseWarningDurationHorizontal = 3, phase1BaseWarningDurationVertical = 2;
    float p1NoInteractionFastHorizontalTransitFactor = 2;
    int phase1WagonkillsNeeded = 3, phase2WagonkillsNeeded = 3;
    float phase1LocomotiveLeftScreenSpeedFactor = 0.9f, phase2LocomotiveLeftScreenSpeedFactor = 0.9f;
    float phase1AnimationSpeedUpFactor = 3, phase2AnimationSpeedUpFactor = 3, phase3AnimationSpeedUpFactor = 2;
    float phase1LocEntryDelayMin = 0, phase1LocEntryDelayMax = 1, phase2LocEntryDelayMin = 0, phase2LocEntryDelayMax = 1;
    float phase2WagonHealth = 200, phase2MaxSpeed = 20, phase2BaseWarningDuration = 3;

    // ---- fire and mines. Each pair is a minimum and a maximum; the rates are seconds between two waves of mines.
    float fireTrailDropDistance = 1.5f;
    Ref<engine::Template> airMinePrefab;
    float airMineHealth = 100, airMineCollisionDamage = 30, airMineCollisionRadius = 1, airMineSpawnPositionRandomizeFactor = 1;
    Vec2 phase1spawnedAirminesCount{5, 5}, phase1AirMineRateMinMax{5, 5}, phase2spawnedAirminesCount{5, 5}, phase2AirMineRateMinMax{5, 5};

    // ---- the locomotive alone. In positions, 0 is the middle of the battle area and 1 its edge.
    Ref<SceneObject> fireTurretLeft, fireTurretRight;       // stand in for the two guns while these are switched off
    std::vector<Effect> ramSteamWarning;
    Vec2 phase3IntroPosition{0, 0.4f};
    std::vector<Vec2> p3TurretPositions;                    // by place in the train; the first one, the locomotive's, is not used
    float phase3IntroSpeed = 3, phase3IntroDramaticPause = 3;
    float phase3DelayTillRamming = 3, phase3RammingTrackingTime = 2, phase3RamSpeed = 14;
    float p3TrackingSpeed = 120;                            // degrees a second
    float enrageStartTime = 13, enrageTime = 13, enrageStartAirmineSpawnTime = 3.5f, enrageEndAirmineSpawnTime = 1;

    // ---- its end
    Vec2 deathSpot{0, 0.3f};
    float deathTrudgeSpeed = 3, deathFinalDelay = 3;
    engine::Curve deathFinalTwitches, lostHeightSmoothCurve, crashingSpeed;
    int finalShiverCount = 2;
    float finalShiverStrength = 0.1f, finalShiverPeriodLength = 1, lostHeightDuration = 0.4f, lostHeightScalingChange = 0.1f;
    std::vector<Effect> deathInitialExplosions;
    std::vector<Ref<DestructionComponent>> components;
    Ref<BossShredder> destructor;               // the wreck that falls after the last blast
    Ref<ShredderPath> crashPath;
    float crashDuration = 10;
    Vec3 finalScalingBeforeExplosion{0.5f};
    Ref<Switcher> finalSwitch;

    SoundFxLabel idleSFX = SoundFxLabel::BossLocIdle, whistleSFX = SoundFxLabel::BossLocWhistle, warningSFX = SoundFxLabel::BossLocWarning,
                 locReconnectSFX = SoundFxLabel::BossLocWagon_reconnect, wingsSFX = SoundFxLabel::BossLocWings,
                 wagonDeathSFX = SoundFxLabel::BossPartExplosion;

    // ---- how the fight stands
    Ref<WeakSpot> locomotive;
    std::vector<Ref<WeakSpot>> wagons;
    std::vector<Ref<MovingAnchor>> train;       // the first carries the locomotive
    Ref<SignController> warningSign;
    std::vector<Ref<SignController>> distractingSigns;
    BossFlight runWay;                          // the winding run's flight path, set as its warning begins; null in other phases
    int destroyedWagonsCount = 0;               // in this phase
    bool phase3IsRamming = false;               // from the wind-up to the end of the dash

    void Preload(const BossData& data, const EventData_Boss& bossEventData) override;
    void Spawn(ALTITUDE* spawnAltitude) override;
    /// Destroys as many wagons as the phase still needs to end, or in the last phase the locomotive. During a warning,
    /// when nothing can hurt the wagons, it only skips the run across the screen that the warning announces.
    void EndCurrentPhase() override;
    void AdjustForNewSize(float scaleChange) override;
    SceneObject* FocusPoint() const override { return Head().object; }
    SceneObject* SpeakerPoint(CharacterIdentity) const override { return Head().object; }
    BossNeeds Needs() const override;
    std::vector<std::string> specialSignalNames() const override { return {"RAM_ATTACK"}; }

    void Tick() override;
    void LateTick() override;
    void OnDeactivated() override;

    // ---- called by LocomotiveAnimtionEventHandler, which gets the events of the locomotive's animation clips
    void ExchangeDummyWeapons();
    void PlayFlamethrowerSound();
    void PlaySpreadWingsSound();

protected:
    void GeneratePhases() override;

private:
    using SubPhases = std::vector<BossSubPhase>;
    struct WagonGun {
        Ref<BossWeapon> gun;
        bool isReady = false;
    };

    MovingAnchor& Head() const { return *train.front(); }
    HeldSound Voice(SoundFxLabel label, bool alwaysHearable = true) const;
    void PurgeAllDebuffs();
    void SpareWagons(bool spare);
    /// Returns how many of the wagon losses that end the phase have happened, from 0 (none) to 1 (all).
    float Losses() const { return engine::Clamp01(float(destroyedWagonsCount) / float(wagonKillsNeededForTransition)); }

    // ---- Boss_Locomotive_Train.cpp
    void InitializeTrainAnchors(float baseSpeed);
    void MoveToPosition(Vec2 nose, Vec2 direction);
    void StartNewMotion(Vec2 startPoint, Vec2 direction);
    Vec2 StartNewSplineMotion(const BossFlight& way);
    static Vec2 GetSplineFlyInDirection(const BossFlight& way);
    void SetTrainSpeed(float newSpeed);
    void AutoAdjustTrainSpeed();
    void KeepTrackOfAllWagons();
    void SetupEffects();
    void TrainCohesionCheck(bool, DamageInfo*);
    void BlowUp(WeakSpot& wagon);
    void PushWagonsTogether(std::size_t gap);
    Routine PlayMagneticCohesionEffects(std::size_t gap, Ref<WeakSpot> connecting);
    void NeedMoreSteam(bool, DamageInfo*);
    void SpeedUpOnWagonDeath(bool, DamageInfo*);
    void RegisterWagonDeath(bool, DamageInfo*);
    void FireRocketEnginesOnWagonDeath(bool, DamageInfo*) { FireEngines(); }
    void IncreaseDistractorCount(bool, DamageInfo*) { ++usedDistractorCount; }
    void FireEngines();

    // ---- Boss_Locomotive_Runs.cpp
    void SetupSigns();
    void ShowSign(SignController& sign, Vec2 place, Vec2 direction, float pop, Sound sound);
    void PlaceSign(const Ref<SignController>& sign) const;
    bool WarningDisplayed();
    bool TrainLeftScreen();
    bool ScheduleDelayed();
    void CheckLeftScreen();
    void Phase1PhaseSetup(BossPhase& phase);
    BossSubPhase* Phase1SubPhaseTransition();
    Vec2 SelectNearestEntryPoint(Vec2& direction);
    bool Phase1EndCondition();
    Routine CrankUp();
    void Phase2PhaseSetup(BossPhase& phase);
    void ArmWagons(const BossPhase& phase);
    BossSubPhase* Phase2SubPhaseTransition();
    bool EnoughWagonsDestroyedForPhaseEnd();

    // ---- Boss_Locomotive_Hazards.cpp
    void SetupAirMines();
    void BeginAirMineWaves(Vec2 counts, Vec2 intervals);
    void DrawNextWave();
    SimpleCollidingObject& DropAirMine(float x);
    void SpawnAirMines();
    void SpawnSingleTargetetdAirMine();
    void DestroyAllActiveAirmines();
    void SetupFireTrailWeapons();
    void LeaveFireTrail();

    // ---- Boss_Locomotive_Alone.cpp
    void Phase3PhaseSetup(BossPhase& phase);
    Routine TransformLeftOverWagonsToTurrets(Ref<MovingAnchor> newTurret, Vec2 turretPosition);
    Routine Arrive();
    Routine Hover();
    bool SparesWhomItPasses(const Collider&, const Collider& other) const;
    Routine Ram();
    BossSubPhase* Phase3SubPhaseTransition(BossSubPhase& current, SubPhases& subPhases);
    void HeatItUp() { Animate("Phase_3_Intro"); }
    void Enrage();
    void ToggleFireTurretsAiming(bool enableAiming);
    bool LocomotiveIsOutOfSteam();
    void ShutDown();
    bool ArrivalForEnd();
    Routine ReadyToDie();
    void Boom();
    Routine StartDestruction();
    void DropWreck();
    Routine ShiverAndSink(float animationSpeed, float steamRate);

    float locomotiveRadius = 0, wagonRadius = 0;
    int wagonKillsNeededForTransition = 1;
    engine::Blocks sparedWagons;
    Truce truce;                                            // nothing hurts the squad once the locomotive is shot down
    /// Nothing hurts the locomotive in the first two phases, nor in the last one until the pause after its arrival is over.
    engine::Block coldBoiler;
    std::vector<Effect> frontEffects, rearEffects, dockedEffects, wreckEffects;     // stocks; each effect is used once
    float startingSteamRate = 0;

    bool autoAdjustSpeed = false, skipTrigger = false;
    float targetedSpeed = 0, currentMaxSpeed = 0, phase2BaseSpeed = 0, locomotiveLeftScreenSpeedFactor = 1;
    float currentAnimationSpeedUpFactor = 1;
    LeftScreenState locomotiveLeftScreenState = LeftScreenState::INACTIVE;
    float delayMin = 0, delayMax = 0, currentDelay = 0, delayTimer = 0;
    float warningBaseDuration = 0, currentWarningDuration = 0;
    int horizontalEntryCounter = 0;
    std::size_t usedDistractorCount = 0;
    std::vector<Ref<SignController>> shownSigns;            // of this run
    std::vector<WagonGun> phase2WeaponReady;

    bool leaveFireTrail = false;
    float fireTrailSpacing = 0, fireTrailSpacingCounter = 0;
    Ref<BossWeapon> fireTrailWeapon;
    std::vector<Ref<SimpleCollidingObject>> airMines;       // the oldest first
    bool allowAirmineSpawn = false;
    int spawnedAirminesCount = 0;
    Vec2 spawnedAirminesMinMax{0}, airMineSpawnRateMinMax{0};
    float airMineSpawnTimer = 0, airMineSpawnTiming = 0;

    PatternWeapons p3Weapons;
    ShootingPatternModule shootingPatternModule;
    bool p3ReadyToFire = false, turretsAim = true, triggerRamAttack = false, phase3Enrage = false, readyToDie = false;
    bool comesBack = false;                     // from a ram
    float enrageTimer = 0;
    Vec2 positionBeforeRamming{0};

    HeldSound angrySound, whistleSound, flamethrowerSound;
};

/// A component of the object that has the locomotive's animator. It passes the events of the animation clips on to the boss.
class LocomotiveAnimtionEventHandler : public Component {
public:
    std::vector<Ref<Boss_Locomotive>> locomotive;           // the template's boss components; disabled ones get no events

    void Exchange();
    void GetReadyToFly();
    void NeedSteam() {}
    void PlaySteamEffect();
};

} // namespace Vask
