#pragma once

#include "bosses/common/Boss.h"
#include "bosses/common/BossLine.h"
#include "bosses/common/EnrageModule.h"
#include "bosses/common/ShootingPatternModule.h"
#include "core/types/SoundFxLabel.h"

namespace engine {
class ParticleSystem;
}

namespace Vask {

class ClawController;

/// A walking distillery in the shape of a scorpion. It fights with a gun hand and a claw, then with its tail, and at last
/// stands in its own fumes and breathes poison. Angles are in degrees, times in seconds. In heights, extents and amplitudes,
/// 0 is the middle of the battle area and 1 its edge.
class Boss_Scorpion : public Boss {
public:
    enum class PoisonBreathState : std::uint8_t { WAITING, WARNING, ACTIVE };
    enum Signal { New_Target, Reset_Mandibles, Wave_Mandibles, Snap_Mandibles, Freeze_Arm };

    // ---- in every phase
    Ref<SceneObject> mandibleLeftAnchor, mandibleRightAnchor;
    float mandibleMaxAngle = 45, mandibleRotationSpeed = 45;
    float poisonTrailSpawnDelay = 0.5f;         // between two puffs of the trail or of the last phase's clouds
    float coughingChance = 1, coughingDelayMin = 3, coughingDelayMax = 8;
    Ref<Switcher> clawDestruction, gunHandDestruction, tailDestruction, deathSwitch;

    // ---- phase 1: the gun hand and the claw
    float p1Height = 0.8f, p1Extent = 0.8f;
    float p1StrafingSpeedBase = 4, p1StrafingSpeedEnraged = 8;
    float p1EnrageStartTime = 12, p1EnrageMaxTime = 10, p1EnrageFactor = 2;
    Ref<ClawController> clawController;
    float p1ClawAttackWaitingPeriod = 4;
    float p1DamagePerClawSqueeze = 15;
    int p1BulletCountToFreeVictim = 24;

    // ---- phase 2: the tail
    float p2Height = 0.8f, p2Extent = 0.8f;
    float p2StrafingSpeedBase = 4, p2StrafingSpeedEnraged = 8;
    float p2EnrageStartTime = 12, p2EnrageMaxTime = 10, p2EnrageFactor = 2;
    int p2SinusBows = 2;
    float p2SinusAmplitudeBase = 0.1f, p2SinusAmplitudeEnraged = 0.2f;
    Ref<engine::Animator> tailAnimator;
    Ref<SceneObject> tailWeapon;
    float tailRotationSpeed = 100;

    // ---- phase 3: the head. The scorpion stands still, and never enrages.
    float p3Height = 0.8f, p3StrafingSpeedBase = 4;
    float p3DelayBetweenRocketStarts = 7;
    int p3RocketStartsTillRadiusDecrease = 2;
    // The scorpion breathes poison when a player is at most this many units to its left or right. The value holds at the
    // highest altitude, and is scaled down at lower ones.
    float p3PoisonBreathTriggerRadius = 4;
    Ref<engine::ParticleSystem> poisonBreathWarning;

    PoisonBreathState poisonBreathState = PoisonBreathState::WAITING;

    void Preload(const BossData& data, const EventData_Boss& bossEventData) override;
    void Spawn(ALTITUDE* spawnAltitude) override;
    void EndCurrentPhase() override;
    BossNeeds Needs() const override;
    std::vector<std::string> specialSignalNames() const override {
        return {"New_Target", "Reset_Mandibles", "Wave_Mandibles", "Snap_Mandibles", "Freeze_Arm"};
    }
    void Tick() override;

    // ---- called by its animation clips
    void LaunchPoisonRockets();
    void EnableTailGun() { ToggleTailGun(true); }
    void DisableTailGun() { ToggleTailGun(false); }
    void PlaySoundLegs1() { Voice(SoundFxLabel::BossScorpionLegsP1); }
    void PlaySoundLegs2() { Voice(SoundFxLabel::BossScorpionLegsP2); }
    void PlaySoundArmorClonk() { Voice(SoundFxLabel::BossScorpionArmorClose); }
    void PlaySoundLaunchPoisonRockets() { Voice(SoundFxLabel::BossScorpionLaunchRockets); }
    void PlaySoundHeadExplosion() { Voice(SoundFxLabel::BossPartExplosion); }

protected:
    void GeneratePhases() override;

private:
    void P1PhaseSetup();
    bool P1Action();
    bool P1FinishCheck();
    void TriggerTaunt();
    void ClawExplosion(int forcedDeathType);
    void HandGunExplosion(int forcedDeathType);

    void P2PhaseSetup();
    bool P2Action();
    bool P2FinishCheck();
    void AimTailGun();
    void ToggleTailGun(bool on);
    void TailExplosion(int forcedDeathType);
    Routine DelayedTailDestruction();

    void P3PhaseSetup();
    bool P3Action();
    void CountDownToRockets();
    void Breathe();
    void TriggerPoisonBreath();

    void ScorpionDeath(int forcedDeathType);
    Routine KillTheBug();
    Routine IncreaseTailSpeed(float duration, float factor);

    void SetOffTo(float height, float speed);
    /// Lets `currentEnrageFactor` grow towards this maximum. Returns the new factor divided by the old one, so that
    /// callers can adjust values that already contain the old factor.
    float GrowEnraged(float enrageFactorMax);
    void PlayPatterns();
    void ResetMandibleMGs();
    void WaveMandibleMGs();
    void SnapMandibleMGs();
    void AimAtGunTarget(SceneObject& gun, float speed) const;
    void PrepareEmitter(BossWeapon& emitter) const;
    static void EmitPoison(BossWeapon& emitter);
    /// Advances the timer by a frame. Returns true, and restarts the timer, when the period is over.
    bool IsDue(float& timer, float period) const;
    void CoughingCheck();
    void Voice(SoundFxLabel label) const;

    PatternWeapons p1Weapons, p2Weapons, p3Weapons;
    ShootingPatternModule shootingPatternModule;
    Ref<FormationTarget> currentGunTarget;      // at which the hand's and the tail's guns aim
    float mandibleAngleCounter = 0;             // degrees that the mandibles have turned since their last reset began
    bool returnMandibles = false, closeMandibles = false;
    EnrageModule enrage;
    float currentEnrageFactor = 1;
    bool isStrafingRight = false;
    float currentSpeed = 0;
    bool coughingAllowed = false;
    float coughingDelayCurrent = 0;
    BossLine taunt;

    Ref<WeakSpot> handGunWeakSpot, clawWeakSpot;        // the claw's is null on HARD: the claw cannot be destroyed
    bool clawEnabled = false, leavePoisonTrail = false;
    float clawTimer = 0, poisonTrailTimer = 0;
    Ref<BossWeapon> poisonTrailWeapon;

    Ref<WeakSpot> tail;
    Ref<BossWeapon> tailGun;
    float p2ShootingDelayTimer = 0, tailGunAimingPauseTimer = 0;

    Ref<WeakSpot> head;
    std::vector<Ref<BossWeapon>> poisonBreath, poisonRockets;
    Ref<BossWeapon> poisonCLoudsLeft, poisonCLoudsRight;
    float poisonCloudsTimer = 0, launchTimer = 0;
    int rocketStartsCounter = 0;
    float poisonBreathTimer = 0, poisonBreathDuration = 0;
};

} // namespace Vask
