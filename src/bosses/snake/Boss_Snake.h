#pragma once

#include "bosses/common/Boss.h"
#include "bosses/common/BossLine.h"
#include "bosses/common/EnrageModule.h"
#include "bosses/common/ShootingPatternModule.h"
#include "bosses/common/SpawnModule.h"
#include "database/levels/SpawnUnitData.h"
#include "database/units/AircraftData.h"

#include <deque>
#include <span>

namespace engine {
class ParticleSystem;
class SpriteRenderer;
}

namespace Vask {

class ForceField;
class LightningBranch;
class Snake;
class SnakeEgg;
class TimeAnomaly;
class VibrationSourceNode;
class Wingman;

/// The snake at the end of the axis campaign. Phase by phase, it pulls players towards it; swallows aircraft of the squad; hangs
/// from the upper edge and lays eggs; surrounds the fight with a ring of meteors, and opens "time zones", circles in which time
/// runs differently for the squad; lies coiled while time stands still, and calls meteors. If one of these heals the snake, a
/// time warp leads back to the time zones. If none does, the last phase begins: the "conversion", in which lightning from the
/// snake's eyes hurts the leader until enough shots have hit its head.
/// Times are seconds. "Base" values hold when a phase begins, "enraged" ones at full rage.
class Boss_Snake : public Boss {
public:
    enum Phase { FORCE_FIELD, FEEDING, HANGING, TIME_ZONES, METEORS, CONVERSION };
    using Effect = Ref<engine::ParticleSystem>;

    // ---- its body
    Ref<Snake> snake;
    Ref<SceneObject> strafingTarget;                        // what the hanging head circles around
    float snakeColliderSizeModifier = 0.9f;
    float snakeHeadPingPongAngle = 60, snakeHeadPingPongSpeed = 120, snakeHeadTargetingSpeed = 480;     // degrees, degrees a second
    float targetChangeDuration = 6;
    float hissingPauseDurationMin = 8, hissingPauseDurationMax = 12;
    Effect healEffect;

    // ---- the ring of meteors. Radii are units from the middle of the world.
    Effect meteorStorm;
    // The ring is shown at `meteorStormRadius`. Pilots farther out than `meteorStormDamageRadius` are hurt.
    float meteorStormRadius = 15, meteorStormDamageRadius = 12;
    float meteorStormSizeAdjustDuration = 2;
    float meteorDamageTickDuration = 0.5f, meteorDPS = 1;

    // ---- phase 1: the snake pulls players towards it. Each of the first three phases ends when the snake has only this phase's
    // NextPhaseHpPercentage (0 to 1) of its health left.
    float p1NextPhaseHpPercentage = 1;
    float p1EnrageStartTime = 20, p1EnrageMaxTime = 20;
    Ref<ForceField> p1ForceField;
    Effect p1ForceFieldFx, p1ForceFieldSpiral, p1ForceFieldSpeedLines;
    float p1ForceFieldStrengthBase = 8, p1ForceFieldStrengthEnraged = 18;
    float p1ForceFieldBuildUpTime = 5, p1DelayTillForceFieldActivation = 4;
    float p1SnakeSpeedBase = 6, p1SnakeSpeedEnraged = 12;
    int p1HitsTillRetalliation = 25;

    // ---- phase 2: the snake swallows aircraft
    float p2NextPhaseHpPercentage = 1;
    float p2EnrageStartTime = 20, p2EnrageMaxTime = 20;
    float p2SnakeSpeedBase = 6, p2SnakeSpeedEnraged = 12;
    float p2HealPerSwallow = 250, p2HealDimishPerSwallow = 20;
    float p2spawnDurationBase = 6, p2spawnDurationEnraged = 3;
    int p2HitsTillRetalliation = 25;
    std::vector<std::string> spawnUnitIDs;
    SpawnModule::Patterns spawnPatterns;

    // ---- phase 3: the snake hangs from the upper edge. In positions, 0 is the middle of the battle area and 1 its edge; the
    // axes of the head's loop are in units.
    float p3NextPhaseHpPercentage = 1;
    float p3EnrageStartTime = 20, p3EnrageMaxTime = 20;
    float p3HeadFightingCenter = 0.85f;
    float p3MoveInOutSpeed = 2.5f;
    float p3SnakeStrafingSpeedBase = 4, p3SnakeStrafingSpeedEnraged = 8, p3SnakeStrafingExtent = 0.8f;
    float p3SnakeMinorAxis = 2, p3SnakeMajorAxis = 3.5f;
    float p3SnakeSpirographSpeed = 0.5f;                    // how fast the head's loop turns, in radians a second
    float p3SnakeRotationSpeedBase = 1.5f, p3SnakeRotationSpeedEnraged = 2.5f;  // of the head along its loop, in radians a second
    int p3HitsTillRetalliation = 25;

    // ---- its eggs
    std::vector<Ref<SnakeEgg>> eggs;
    std::vector<Ref<SceneObject>> eggTargets;               // where eggs are laid, in turn
    float eggHealth = 100, eggCollisionDamage = 100;
    Guid<AircraftData> eggSpawnAircraftId;
    float eggSpawnDuration = 4;
    float eggSpawnCircleMaxSize = 2, eggEjectSpeed = 16;
    SpawnUnitData::Modifiers eggSpawnMods;                  // for the aircraft that hatch

    // ---- phase 4: the time zones
    float p4EnrageStartTime = 20, p4EnrageMaxTime = 20;
    std::vector<Effect> p4RedBolts;
    float p4SnakeSpeedBase = 6, p4SnakeSpeedEnraged = 12;
    std::vector<Ref<SceneObject>> p4AnomalieAnchors;        // where the zones open; two at least
    Ref<TimeAnomaly> p4DamageAnomaly, p4HealingAnomaly;
    float p4AnomalyLivetime = 4, p4AnomalyIntervalDuration = 16;
    float p4AnomalyHealTickDuration = 1, p4AnomalyHealPerSecond = 10;
    float p4DamageDecreaseMod = 0.5f, p4ShootingRateMod = 4, p4DamageAmplifierMod = 2;
    float p4SpeedUpFactorPerTimeWarp = 1.2f, p4DamageBuffPerTimeWarp = 1.2f;
    int p4HitsTillRetalliation = 25;
    std::string zonesText, warpText;                        // text keys of what is said at the first zones and the first warp

    // ---- phase 5: the meteors
    float p5IntroDuration = 2.5f;
    int p5MeteorCountTotal = 10;                            // volleys in the rain of meteors; counts down during the rain
    float p5HealingPerMeteroit = 100;                       // by the first meteor of a rain; the next ones heal less
    float p5SnakeWhitenening = 0.5f;                        // alpha of the body while time stands still: the lower, the whiter
    float p5PauseAfterFinalMeteroit = 3, p5finalMeteorDuration = 3;
    Ref<SceneObject> p5WarpClock;                           // shown during a time warp

    // ---- phase 6: the conversion of the leader, and the snake's death
    float p5DelayTillColorizeBack = 4, p5DelayTillEyesActiveBack = 4;
    Ref<engine::SpriteRenderer> eyeEffectLeft, eyeEffectRight;
    Ref<SceneObject> finalMark;                             // shows where to shoot
    Ref<SceneObject> leftString, rightString;               // lines that show lightning from the eyes
    float p6EnrageStartTime = 20, p6EnrageMaxTime = 20;
    int p6HitsTillSnakeIsDefeated = 100;
    std::vector<std::string> p6SpawnUnitIDs;
    SpawnModule::Patterns p6SpawnPatterns;
    float p6spawnDurationBase = 6, p6spawnDurationEnraged = 3;
    float p6ConversionDPS = 2, p6ConversionDamageTick = 1;
    float deathInitialDelay = 0, outroInitialDelayDuration = 2, outroFallDownDuration = 3;
    Ref<Switcher> finalExplosion;
    Effect snakeSlayFx;

    // ---- how the fight stands
    int timeWarpCounter = 0;                                // time warps so far; 0 again in the last phase
    bool doingTheTimeWarp = false;
    bool conversionActiv = true;

    float currentHealth() const override;
    void Preload(const BossData& data, const EventData_Boss& bossEventData) override;
    void Spawn(ALTITUDE* spawnAltitude) override;
    void Tick() override;
    void EndCurrentPhase() override;
    BossNeeds Needs() const override;
    std::vector<std::string> specialSignalNames() const override {
        return {"Head_Fix", "Head_Targeting", "Head_PingPong", "Head_Path", "Puke_Egg", "P5_Time_Warp"};
    }
    SceneObject* FocusPoint() const override;
    SceneObject* SpeakerPoint(CharacterIdentity speaker) const override;
    void OnDeactivated() override;

    // ---- called by the Snake
    void Retaliate(Vec2 sourcePosition, Vec2 direction);
    /// Returns how much health the snake gains from the aircraft that it swallows now. Each one gives less than the one before.
    float SignalSwallowForHeal();
    void SignalMeteorHeal();
    void TriggerEggPuke(Vec3 targetPosition);

protected:
    void GeneratePhases() override;
    int GetNextPhaseIndex(int lastPhaseIndex) override;
    void OnPhaseEnd(int phase) override;

private:
    enum Signal { HEAD_FIX, HEAD_TARGETING, HEAD_PINGPONG, HEAD_PATH, PUKE_EGG };
    using Guns = std::vector<Ref<BossWeapon>>;

    // ---- used by several phases
    void BeginPhase(Phase phase, float enrageStart, float enrageMax, int hitsTillRetaliation);
    void SetSnake(Vec2 position, Vec2 lookDirection);
    void EnterOn(const BossFlight& way, float speed);
    /// Advances the phase's shooting patterns by a frame. Returns true when one more step of a pattern has been played.
    bool AttackStep();
    void ControlHead();
    void CloseScene();                                      // from now on, nothing hurts the snake, and it does not shoot back
    void TriggerSnakeEscape();
    Routine LeaveTheScreen();
    void ShowBars(bool show);
    static engine::Blocks SafetyOfAll();
    static void ToggleGuns(const Guns& guns, bool enabled);
    void ShowHeal() const;
    void HurtAtRing();
    Routine LetTheStormBegin();
    void SetRingRadius(float radius) const;
    float Scaled(float health) const;

    // ---- the phases
    Routine Phase1();
    Routine DelayedForceFieldActivation();
    void SetForceField(float rage);
    void StopForceField();
    Routine SmallCinematicBreak();
    Routine Phase2();
    Routine Phase3();
    Routine SlowlyMoveSnakeDownwards();
    void StrafeSnakeHead(float deltaTime);

    Routine Phase4();
    void StrengthenAfterWarp();
    void SetMeteorWeaponsToCorrectPosition();
    Routine ToggleRedBolts(bool play);
    void UpdateTimeAnomalies();
    Routine Phase5();
    void Whiteout();
    void Freeze();
    Routine DelayedBattleAreaFocus();
    void ColorizeSnake(bool isTimeFrozen);
    bool RainIsOver();
    void Thaw();

    Routine Phase6();
    Routine TansitionToFinalPhase();
    Routine ColorizeBack();
    Routine Convert();
    void DrawLightning(const Wingman* victim);
    void SilenceConversion();
    Routine SlayTheSnake();
    Routine FlickerEyes(std::span<const float> seconds);
    void ShowEyes(bool shown);
    Routine FadeTheStorm();

    // ---- its eggs
    void SetupEggs();
    bool PukeingAllowed() const;
    void KillHerBabies();

    ShootingPatternModule shootingPatternModule;
    std::vector<PatternWeapons> patternWeapons;             // of the first five phases
    Guns p1AutoWeapons, p2AutoWeapons, p4AutoWeapons, p5MeteorWeapons;
    std::vector<BossFlight> p1Splines, p2Splines, p4Splines;
    EnrageModule enrageModule;
    SpawnModule spawnModule, p6SpawnModule;
    Ref<BossWeapon> retaliationGun;
    bool retaliationBlocked = false;
    std::vector<Ref<Wingman>> goodGuys;                     // the squad when the fight began
    DamageInfo dmgInfoDebuff;
    float targetChangeTimer = 6, hissingTimer = 16;
    bool eggSpawningActive = false;
    std::deque<Ref<SnakeEgg>> snakeEggs;                    // all eggs, even those in use; the first that is ready is laid next
    std::size_t eggTargetPointer = 0;

    bool meteorStormIsDeadly = false;
    float meteorDamageTimer = 0;
    HeldSound meteorSFX;

    bool p1BlockForceField = false;
    int p2SwallowCounter = 0;
    float p3RetreatPosition = 0;
    float p3StrafingActivityFactor = 0;                     // size of the head's loop, 0 to 1
    float p3HeadAngle = 0, p3TiltAngle = 0;                 // of the head on its loop, and of the loop itself, in radians
    bool p3SkippTrigger = false;
    bool snakeStrafeRight = false;
    float snakeStrafingSpeedCurrent = 0;

    float p4AnomalyIntervalTimer = 0;
    BossLine zonesLine, warpLine;
    engine::Block blindedPlayers;                           // nobody steers while the picture is white
    engine::Blocks betweenBars, duringFlash;                // no pilot can be hurt while the bars show, or in the white flash
    int meteorInitialCount = 10;
    int p5MeteorsReachedCounter = 0;                        // meteors of this rain that have healed the snake
    float meteorNextHeal = 0;
    float p5finalMeteorTimer = 0;
    bool p5SkippTrigger = false;
    bool p5ItIsTimeToEndThis = false;

    std::vector<std::unique_ptr<LightningBranch>> conversionLightning;
    HeldSound conversionSFX;
    std::shared_ptr<VibrationSourceNode> conversionVibration;
    RoutineHandle transition;
};

} // namespace Vask
