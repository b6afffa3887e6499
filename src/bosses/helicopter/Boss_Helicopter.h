#pragma once

#include "bosses/common/Boss.h"
#include "bosses/common/EnrageModule.h"
#include "bosses/common/ShootingPatternModule.h"
#include "bosses/common/SpawnModule.h"
#include "engine/base/Curve.h"

namespace engine {
class ParticleSystem;
}

namespace Vask {

class KeepRelativePosition;
enum class SoundFxLabel : std::int32_t;

/// The harbour warden's gunship. It sweeps to and fro with two gatlings, then with rockets on its wings and fire in its mouth,
/// and dives. When its wings are gone it pretends to crash, and comes back under a third rotor. Times are seconds, angles degrees.
/// In `Relative` values, 0 is the middle of the battle area and 1 its edge. `Enraged` values hold at full rage.
class Boss_Helicopter : public Boss {
public:
    using Effect = Ref<engine::ParticleSystem>;
    enum class RotorState : std::uint8_t { TWO_ACTIVE, ONE_ACTIVE, OFF };
    enum class P2ActionStates : std::uint8_t { STRAFING, PREWARNING_DIVE, DIVING_DOWN };
    /// In the last phase, the helicopter slows down when the next turning point is less than this many units away.
    static constexpr float SMOOTH_MOVEMENT_DISTANCE = 2.5f;

    // ---- its parts
    float twoRotorSpeedBase = 30, twoRotorSpeedDive = 180, oneRotorSpeedBase = 90;     // degrees a second
    Ref<SceneObject> rotorLeft, rotorRight, rotorCenter, rotorMini;
    Ref<SceneObject> gatlingHolderLeft, gatlingHolderRight, flamethrowerHolder;
    Ref<SceneObject> holderLeftExtended, holderRightExtended, holderLeftRetracted, holderRightRetracted;
    std::vector<Ref<SceneObject>> rocketLaunchersWingsHolder;   // pairs, left and right
    Ref<SceneObject> diveWarning;                               // seen shortly before a dive and during it
    Ref<SceneObject> missileHolderLeft, missileHolderRight;     // hidden until they unfold
    Ref<KeepRelativePosition> positionLeftMissileLauncher, positionRightMissileLauncher;
    Ref<engine::Animator> myAnimator;                           // plays its return; disabled until the fake crash
    /// A factor for the speed, which slows the helicopter before it turns in the last phase: at 1 the turning point is still
    /// SMOOTH_MOVEMENT_DISTANCE away, at 0 it is reached. In the first phase, the helicopter flies in waves, and the curve slows
    /// its climbing and sinking near their crests.
    engine::Curve moveSmoothCurve = engine::Curve::Linear(0, 0.1f);
    /// How fast the helicopter spins in its fake crash, over seconds; 1 is the fastest.
    engine::Curve fakeCrashSpeedCurve = engine::Curve::Linear(0, 1, 6, 0);
    /// How many units the helicopter has swung towards its own right side, over the seconds since its fall ended.
    engine::Curve fakeCrashReadjust;
    Ref<Switcher> gatlingLeftDestruction, gatlingRightDestruction, wingLeftDestruction, wingRightDestruction;
    Ref<Switcher> rocketLauncherPadsExplosion, deathEffects;
    Effect smokeGatlingLeft, smokeGatlingRight, wingLeftDamaged, wingRightDamaged;

    // ---- the gatlings
    Vec2 p1RelativeStrafingCenter;
    float p1RelativeStrafingExtend = 0.8f;
    int p1StrafingKnotsMin = 0, p1StrafingKnotsMax = 2;         // waves in a sweep, from Min to Max - 1
    float p1StrafingAmplitude = 3;                              // units
    float p1SpeedBase = 4, p1SpeedEnraged = 3;
    float p1EndPhaseSpeed = 15;
    float p1ReloadModifierEnraged = 2;
    float p1EnrageStartTime = 12, p1EnrageMaxTime = 10;         // seconds of calm, then of growing rage
    float p1TargetingSpeedBase = 60, p1TargetingSpeedEnraged = 180;

    // ---- the wings
    Vec2 p2RelativeStrafingCenter;
    float p2RelativeStrafingExtend = 0.8f;
    float p2SpeedBase = 4, p2SpeedEnraged = 3;
    float p2DivingSpeed = 14;
    float p2ReloadModifierEnraged = 2;
    float p2EnrageStartTime = 12, p2EnrageMaxTime = 10;
    float p2DivePrewarnTime = 1;
    int p2StrafeCounterMin = 3, p2StrafeCounterMax = 5;         // sweeps between dives, from Min to Max - 1
    float p2DivePrewarnShakeFactor = 5;                         // hundredths of a unit
    float p2TargetingSpeedBase = 60, p2TargetingSpeedEnraged = 180;
    float p2WiggleAngleMaxStrafing = 20, p2WiggleSpeedStrafing = 0.5f;

    // ---- the third rotor
    Vec2 p3RelativeStrafingCenter;
    float p3RelativeStrafingWidth = 0.8f, p3RelativeStrafingHeight = 0.2f;
    float p3SpeedVertical = 4, p3SpeedHorizontal = 4;
    float p3EnrageStartTime = 12, p3EnrageMaxTime = 10;
    std::vector<std::string> spawnUnitIDs;
    SpawnModule::Patterns spawnPatterns;
    float p3spawnDurationBase = 8, p3spawnDurationEnraged = 6;
    float p3WiggleAngleMax = 20, p3WiggleSpeed = 0.5f;

    // ---- how it flies now
    RotorState rotorState = RotorState::TWO_ACTIVE;
    P2ActionStates p2State = P2ActionStates::STRAFING;
    bool strafeRight = false;

    void Preload(const BossData& data, const EventData_Boss& bossEventData) override;
    void Spawn(ALTITUDE* spawnAltitude) override;
    BossNeeds Needs() const override;
    std::vector<std::string> specialSignalNames() const override { return {"NEW_TARGET", "ROTATE"}; }
    void Tick() override;

    /// Starts the third rotor, unless the hull is destroyed by then. Called by the clip of the helicopter's return.
    void StartSingleRotor();

protected:
    void GeneratePhases() override;

private:
    enum Signal { NEW_TARGET, ROTATE };

    // ---- in every phase
    void TurnRotors();
    Routine ChangeRotorSpeed(float returnTime, float newSpeed);
    Routine ChangeRotorSpeedLinear(float returnTime, float newSpeed);
    void Wiggle(float wiggleAngleMax, float wiggleSpeedTarget);
    void ResetWiggle() { wiggleAngle = wiggleAngleMaxCurrent = wiggleSpeedCurrent = wiggleTimer = 0; }
    /// Flies from side to side. Returns whether it goes right in the next frame.
    bool StrafingExtraSmooth(float maxSpeed, Vec2 reach, int sinKnots, float sinAmplitude);
    /// Turns the nose towards straight down. Returns true once it points there.
    bool Level(float degreesPerSecond);
    void FaceTarget(float degreesPerSecond, float maxAngle);
    void ChooseTarget();
    void PlayPatterns();
    void UpdateRage(Vec2 speed, Vec2 targetingSpeed, float reloadModifier);
    HeldSound PlayAt(SoundFxLabel label, SceneObject* source) const;

    // ---- the gatlings
    Routine PhaseOne();
    void P1PhaseSetup();
    void P1Action();
    Routine P1WeaponTransitionEffect();
    void GatlingLeftDestroyed(int) { LoseGatling(gatlingLeftDestruction, smokeGatlingLeft); }
    void GatlingRightDestroyed(int) { LoseGatling(gatlingRightDestruction, smokeGatlingRight); }
    void LoseGatling(const Ref<Switcher>& destruction, const Effect& smoke);

    // ---- the wings
    Routine PhaseTwo();
    void P2PhaseSetup();
    void P2Action();
    void Strafe();
    void PrewarnDive();
    void DiveDown();
    void EndDive();
    void WingLeftBurning(int);
    void WingRightBurning(int) { LoseWing(wingRightDamaged, rotorRight, false); }
    void LoseWing(const Effect& fire, Ref<SceneObject> rotor, bool left);
    Routine WiggleRotor(Ref<SceneObject> rotor, bool left);

    // ---- the fake crash
    Routine FakeCrash();
    void Tumble(float time);
    void ScaleTo(float factor);
    void SwingTo(float time);
    Routine ExpellRotor(Ref<SceneObject> rotor, Vec2 expellVector);
    Routine UnfoldMissilePods();

    // ---- the third rotor, and the end
    Routine PhaseThree();
    void P3PhaseSetup();
    void P3Action();
    float Drift(float from, float min, float max, bool& upwards, float maxSpeed) const;
    void TriggerHellicopterCrash(int);
    Routine CrashForGood();
    void ToggleP3Weapons(bool enabled);

    float rotorSpeedCurrent = 0, rotorMiniSpeed = 45;
    bool rotorExpelled = false;
    Ref<FormationTarget> currentTarget;
    float currentTargetingSpeed = 0;
    EnrageModule enrageModule;
    PatternWeapons gatlings, rockets;
    ShootingPatternModule shootingPatternModule;
    SpawnModule spawnModule;
    HeldSound charge;
    Ref<SceneObject> internalSoundAnchor;
    float wiggleAngle = 0, wiggleAngleMaxCurrent = 0, wiggleSpeedCurrent = 0, wiggleTimer = 0;

    int strafingKnotsCurrent = 0;
    float currentSpeed = 0, currentMaxSpeed = 0;

    Ref<BossWeapon> p2Flamethrower;
    int p2StrafeCounterCurrent = 0;                             // sweeps until the next dive
    float p2DivePrewarnTimer = 0;
    Vec2 p2ChargeStartPosition;

    float fakeCrashScale = 1;
    Vec3 fakeCrashOffset{0};

    Ref<BossWeapon> p3Flamethrower;
    std::vector<Ref<BossWeapon>> missileLauncherWeapons;
    engine::Blocks foldedPods;                                  // no gun of the last phase fires until the missile pods unfold
    Ref<WeakSpot> helicopterHull;
    bool moveStrafingHeightUp = false;
    float p3accelerationTimer = 0;
};

} // namespace Vask
