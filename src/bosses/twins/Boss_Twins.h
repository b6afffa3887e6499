#pragma once

#include "bosses/common/Boss.h"
#include "bosses/common/BossLine.h"
#include "bosses/common/DamageShield.h"
#include "bosses/common/EnrageModule.h"
#include "bosses/common/ShootingPatternModule.h"
#include "wingmen/WingmanChanges.h"

#include <array>

namespace engine {
class Sprite;
}

namespace Vask {

class DodgeAbility;
class ForceField;
class HealthHandler;
class ProgressBarRound;
class Shield;
enum class SoundFxLabel : std::int32_t;

/// Two sisters, an angel and a devil. They fight in two lanes, merge into one machine with a shield and a black hole, come apart
/// again and circle until both are down. The boss's own object stands still; its three parts move in the world. In values
/// "of the area", 0 is the middle of the battle area and 1 its edge. Angles are in degrees, times in seconds.
class Boss_Twins : public Boss {
public:
    enum Phase { LANES, MERGING, MACHINE, SPLITTING, CIRCLE };
    using Effect = Ref<engine::ParticleSystem>;

    // ---- its parts. When a part that has a child object named "Heart" is hit, only that child flashes.
    Ref<SceneObject> devilEntity, angelEntity, transformerEntity;
    Ref<engine::Animator> devilAnimator, angelAnimator, transformerAnimator;
    Ref<WeakSpot> devilTwin, angelTwin, transformer;        // the weak spots of these parts
    float devilSpawnRotation = 180, angelSpawnRotation = 180, transformerSpawnRotation = 180;
    Vec2 devilSpawnPosition{1, 1}, angelSpawnPosition{-1, 1};       // 1 is the edge of BattleArea's extended bounds
    Ref<engine::Sprite> devilBarSprite, angelBarSprite;

    // ---- the lanes. The sister on top cannot be hurt, and helps: the devil strengthens the angel's guns, the angel heals both.
    float p1PercentualDamageThreshold = 0.33f;              // the phase ends when both together have lost this part of their health
    float p1DevilHpMin = 0.5f, p1AngelHpMin = 0.5f;         // with this part of her health left, the sister begins to dodge
    float p1EntryDistance = 15;                             // units from the middle
    float p1TimeTillStartShooting = 2;
    float p1EnrageStartTime = 12, p1EnrageMaxTime = 10;
    float p1StrafingSpeedBase = 0, p1StrafingSpeedEnraged = 0;
    float p1StrafingSwitchTimeBase = 0, p1StrafingSwitchTimeEnraged = 0;
    float p1RelativeStrafingMaxExtend = 0, p1StrafingHeightTop = 0, p1StrafingHeightBottom = 0;     // of the area
    float healAuraEffect = 69, healRate = 1;                // health points of a healing, and seconds between two
    float damageAuraEffect = 2;                             // factor of the angel's damage
    Effect dealThePainAura, healThePainAura, healThePainAuraHealthAdded;
    bool devilIsOnTop = false;

    // ---- merging and splitting
    Vec2 transformationPosition;
    float moveToTransformationSpeed = 0;
    Ref<Switcher> combineTwins, seperateTwins;
    Effect transformationEffect;

    // ---- the machine
    float p2ShieldRadius = 6;
    float p2BlackHoleDuration = 10, p2BlackHoleDamage = 100;
    float p2SuckInStrength = 8, p2DurationTillMaxSuckInStrength = 2;
    Ref<ForceField> p2ForceField;
    Ref<Shield> p2Shield;
    Ref<SceneObject> p2BlackHoleAnchor;
    Effect blackHoleLoop, blackHoleExplosion;
    std::vector<Effect> electroEffects;
    bool p2ShootingActive = false;                          // false while a black hole forms or is open

    // ---- the circle. The angel brings a fallen devil back; the devil devours a fallen angel, and fights on alone.
    Vec2 p3CircleCenter;                                    // of the area
    Vec2 p3AngelDamagedPosition{-0.4f, 0.4f}, p3DevilDamagedPosition{0.4f, 0.4f};       // of the area, where a fallen sister hovers
    float p3InitialDevilAngle = 0, p3InitialAngelAngle = 180;
    float p3IntroSpeed = 4, p3CircleSpeed = 12, p3DamagedSpeed = 3;
    float p3AngularSpeedBase = 30, p3AngularSpeedMax = 180;
    float p3RadiusMin = 0, p3RadiusMax = 0, p3ElipticWobbleSpeed = 1;
    float p3EnrageStartTime = 30, p3EnrageMaxTime = 30;
    float reviveDevilTime = 30, p3DevilReviveHpPercentage = 0.5f;
    float consumeAngelTime = 30, p3DevilTwinFusionHpHeal = 500, p3HealAuraEffect = 69, p3RetaliationRadius = 4;
    float finalDeathWaitingTime = 15;                       // from the fall of the second sister to the end of both
    Ref<SceneObject> devilDamaged, angelDamaged, devilUiAnchor, angelUiAnchor;
    Ref<Switcher> reviveDevilTwin, devilTwinDeath, angelTwinDeath;
    Effect soulFeast, raiseTheDead;
    bool alreadyAbsorbedWings = false;

    void Preload(const BossData& data, const EventData_Boss& bossEventData) override;
    void Spawn(ALTITUDE* spawnAltitude) override;
    void EndCurrentPhase() override;
    SceneObject* FocusPoint() const override { return (angel.Lives() ? angelEntity : devilEntity).Get(); }
    SceneObject* SpeakerPoint(CharacterIdentity speaker) const override;
    BossNeeds Needs() const override;
    std::vector<std::string> specialSignalNames() const override { return {"BLACK_HOLE"}; }
    void Tick() override;
    void OnDeactivated() override;

    // ---- called by the clips of its parts
    void Proceed() { proceedingAllowed = true; }
    void StartElectroEffects();
    void EndElectroEffects();
    void StartBlackHoleLoop();
    void BlackHoleExplosion();
    void TriggerFlamethrower() { ToggleFlamethrowers(blackHoleAllowed); }
    void FocusCamOnAbsorption();
    void StartFormingBlackHoleSFX();
    void EndFormingBlackHoleSFX();
    void StartTransformerIdleSFX();
    void PlayTransformerFoldSFX();
    static HeldSound PlayAt(const Ref<SceneObject>& part, SoundFxLabel label);

protected:
    void GeneratePhases() override;
    void CreateBossBar() override;

private:
    // The slots of the sisters' guns in the record.
    enum LaneSlot { DEVIL_TOP = 1, DEVIL_BOTTOM, ANGEL_TOP, ANGEL_BOTTOM };
    enum CircleSlot { STOLEN_WINGS = 1, DEVIL_GUNS = 3, ANGEL_GUNS };

    struct Sister {
        Ref<SceneObject> entity;
        Ref<WeakSpot> spot;
        Ref<DodgeAbility> dodge;
        Ref<engine::Animator> animator;
        float speed = 0;                        // in her lane
        bool isStrafingRight = false;
        engine::Block protection = {};
        bool deathTriggered = false;

        HealthHandler& Health() const;
        bool Lives() const;
        /// Keeps the sister from being hurt until a call with false. After that, other code may still protect her.
        void Protect(bool protect);
    };

    Sister MakeSister(SceneObject& entity, engine::Animator& animator, float dodgeReach);
    std::array<Sister*, 2> Sisters() { return {&devil, &angel}; }
    /// Moves a part straight towards a place for one frame. Returns how many units are left.
    float Approach(SceneObject& part, Vec2 place, float speed) const;
    static void Attach(const Effect& effect, SceneObject* part);

    Routine Phase1();
    void Phase1PhaseSetup();
    void Strafe(float maxSpeed);
    void P1SwitchingSisters();
    void HealAndDodge();
    void ActivateDamageShield(Projectile* projectile, Vec2 direction);
    float P1HpThreshold() const;
    bool Phase1EnoughDamageDealt() const;
    void Phase1Cleanup();
    Routine GoOnStrafing();
    Sister& OnTop() { return devilIsOnTop ? devil : angel; }

    Routine PhaseTransformation();
    Routine PhaseSplitUp();
    Routine Transform(Ref<Switcher> sequence);
    Routine WaitingForAnimationTrigger();

    Routine Phase2();
    void Phase2PhaseSetup();
    Routine P2Shooting();
    Routine P2BlackHole();
    void ToggleFlamethrowers(bool on);
    bool Phase2EnoughDamageDealt() const;
    void Phase2Cleanup();

    Routine Phase3();
    void Phase3PhaseSetup();
    void Arm(CircleSlot slot, bool armed);
    Vec2 OnCircle(float startAngle) const;
    void P3Movement();
    void UpdateCircle();
    void HealTheDevil();
    bool CountDown(float seconds, SceneObject* anchor);
    void Fall(Sister& sister, SceneObject& damagedLook, CircleSlot guns);
    void TriggerDevilTwinSeverelyDamaged(int);
    void TriggerAngelTwinSeverelyDamaged(int);
    void ReviveDevilTime();
    void ConsumeAngel();
    Routine EndAbsorption();
    Routine MakePlayersInvincible(float duration);
    void TriggerDeath(Sister& sister, Switcher& sequence);
    bool Phase3SistersKilled() const { return !devil.Lives() && !angel.Lives(); }
    void Phase3Cleanup();
    Routine FinalDeath();

    Sister devil, angel;
    EnrageModule enrage;
    PatternWeapons p2Weapons, p3Weapons;
    ShootingPatternModule shootingPatternModule;
    float healTimer = 0;
    bool proceedingAllowed = false;

    float p1StrafingSpeedCurrent = 0;
    bool p1Finished = false;
    DamageShield::Flashes damageShields;
    Effect healThePainAuraHealthAddedTwin;
    HeldSound auraSFX;

    Ref<BossWeapon> transformerCannon, transformerShockwave;
    engine::Block machineArmour;
    std::array<Ref<BossWeapon>, 2> transformerFlamethrowers;
    bool blackHoleAllowed = false;
    HeldSound electroSFX, blackHoleSFX, transformerIdleSFX, transformerBlackHoleFormingSFX;

    float p3Angle = 0, p3AngularSpeedCurrent = 0;           // degrees that the sisters have circled, and degrees a second
    float p3RadiusCurrent = 0, p3RadiusIncreaseSpeed = 0, p3ElipticWobbleTimer = 0;
    float p3RetaliationTimer = 0;               // seconds since a sister fell
    float p3AngelConsumedCutsceneTimer = 0;     // seconds until the devil fires again
    WingmanChanges absorption;                  // keeps the squad still and safe while the devil devours the angel
    bool isAbsorbing = false;                   // the camera shows the devil devour the angel
    Ref<ProgressBarRound> progressDisplay;
    BossLine angelDeathDialogue, devilDeathDialogue;
};

} // namespace Vask
