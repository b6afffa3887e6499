#pragma once

#include "bosses/common/Boss.h"
#include "bosses/common/EnrageModule.h"
#include "bosses/common/ShootingPatternModule.h"
#include "core/types/SoundFxLabel.h"
#include "engine/base/Curve.h"

namespace engine {
class ParticleSystem;
}

namespace Vask {

class MoveWithScrollSpeed;

/// The professor's saucer, two slices on top of each other. The bottom one fights with turrets, then with gatlings, and is
/// dropped; the top one spins on alone with lasers and rockets. Angles are in degrees, times in seconds.
class Boss_Ufo : public Boss {
public:
    Ref<SceneObject> rocketDummy;               // looks like the rocket until the real one starts

    // ---- phase 1: the turrets. When one is destroyed, the others' bullet speed, firing rate and damage are multiplied by the
    // `Increase` values.
    float P1SinusAngleTopSlice = 20, P1SinusSpeedTopSlice = 1;
    float P1SinusAngleBottomSlice = 20, P1SinusSpeedBottomSlice = 0.5f;
    float P1BulletSpeedIncreasePerSlotDestroyed = 2;
    float P1ShootingRateIncreasePerSlotDestroyed = 2;
    float P1DamageIncreasePerSlotDestroyed = 0.5f;

    // ---- phase 2: the gatlings
    Vec2 P2HoveringPosition;
    float P2SinusAngleTopSlice = 40, P2SinusSpeedTopSlice = 2;
    float P2SinusAngleBottomSlice = 200, P2SinusSpeedBottomSlice = 1;
    std::vector<Ref<engine::ParticleSystem>> p2WeaponPrewarmEffects;

    // ---- phase 3: the lasers
    float P3RotationSpeed = 180;
    float P3RotationTimeMin = 3, P3RotationTimeMax = 5;             // how long a spin lasts before it is reversed
    engine::Curve P3RotationAcceleration;                           // factor of the speed, over one spin
    float launchMissileEveryScnds = 5;
    float P3EnragedTime = 30;
    float enragedP3RotationSpeed = 240;
    float enragedMovementSpeedFactor = 3;
    float enragedP3RotationDurationFactor = 2;
    std::vector<Ref<SceneObject>> additionalLasers, additionalLasersEndPosition;        // used only on HARD

    void Preload(const BossData& data, const EventData_Boss& bossEventData) override;
    void Spawn(ALTITUDE* spawnAltitude) override;
    BossNeeds Needs() const override;
    std::vector<std::string> specialSignalNames() const override { return {"CHARGE"}; }
    void Tick() override;

    // ---- called by its clips
    void ShowRocketDummy();
    void LaunchRocket();
    void StartRingFallSound();
    void EndRingFallSound();
    void ShowGroundExplosion();
    void SetFXLayerBelowTopSlice();
    void BottomSliceMoveWithScrollSpeed();
    void TopSliceMoveWithScrollSpeed();
    void PlayPhase2IntroSound() { Voice(SoundFxLabel::UFOVoice2); }
    void PlayPhase3IntroSound() { Voice(SoundFxLabel::UFOVoice3); }
    void PlayCrashingSound() { Voice(SoundFxLabel::UFOFall); }
    void EndUfoBasicSound();

protected:
    void GeneratePhases() override;

private:
    Routine PhaseOne();
    void PhaseOneSetup();
    void PhaseOneAction();
    void EnragedShooting(bool, DamageInfo*);
    void CheckWeakspotSFX(bool, DamageInfo*);
    Routine MoveToP2Position();

    Routine PhaseTwo();
    void PhaseTwoAction();
    void PhaseTwoActionEnding();
    void PhaseTwoEnd() { Animate("Phase_1_End"); }

    Routine PhaseThree();
    void PhaseThreeSetup();
    void PhaseThreeAction();
    void Spin();
    Routine PhaseThreeActionEnding();
    void PhaseThreeEnd();
    void DestroyLaserGuns(bool, DamageInfo*);
    Routine ExtendAdditionalLasers();
    Routine RemoveAdditionalLasers();
    Routine OneFrameDelayedRocketDummyDeactivation();

    /// Turns a slice for one frame. Over time, the slice turns to and fro within an arc of `angle` / `speed` degrees.
    void Sway(SceneObject& slice, float angle, float speed) const;
    /// Moves the saucer towards `place`. Returns the distance that is left.
    float Approach(Vec2 place, float speed);
    void UnleashLaughter(UnitType, UnitType victimType, bool, DamageInfo*);
    void Voice(SoundFxLabel label) const;

    Ref<SceneObject> bottomSlice, bottomSliceSmall, topSlice;
    Ref<MoveWithScrollSpeed> bottomSliceMoveWithScrollSpeed, topSliceMoveWithScrollSpeed;
    HeldSound RingFall, evilLaughter;
    PatternWeapons turrets, gatlings, lasers;
    ShootingPatternModule shootingPatternModule;
    float RotationTimer = 0;                    // seconds; the slices sway with the sine of this time

    EnrageModule enrage;
    Ref<BossWeapon> rocketBase;
    float rocketTimer = 0;
    bool rotateClockwise = false;
    float rotationTimer = 0, currentRotationDuration = 0;           // seconds of this spin so far, and in all
    std::vector<Vec3> additionalLasersStartPosition;                // relative to their parents
};

} // namespace Vask
