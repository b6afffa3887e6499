#pragma once

#include "bosses/common/Boss.h"
#include "bosses/common/EnrageModule.h"
#include "bosses/common/ShootingPatternModule.h"
#include "bosses/common/SpawnModule.h"
#include "bosses/hydra/EnemySquadMember.h"
#include "database/units/AircraftData.h"

#include <array>

namespace engine {
class Material;
}

namespace Vask {

class HydraHead;
class NPCAircraftInfoHUD;

/// The hydra, Marshal Haldane's war machine. It fights with two heads, then with its wings; it sinks to the low altitude while
/// three aces fight for it, comes back with four heads that grow again, and at last uses all that it has. Times are seconds.
/// In positions, 0 is the middle of the battle area and 1 its edge.
class Boss_Hydra : public Boss {
public:
    using Effect = Ref<engine::ParticleSystem>;

    // ---- its parts
    Ref<HydraHead> headFire, headIce, headLaser, headAir;
    Ref<SceneObject> ribbonRightObject, ribbonLeftObject;       // the turbines, which are the weak spots of the second phase
    Ref<SceneObject> RocketLauncherR1Object, RocketLauncherR2Object, RocketLauncherL1Object, RocketLauncherL2Object;
    std::vector<Ref<Switcher>> rocketLauncherDestruction;       // play when these launchers are destroyed, in the same order
    Effect bloodBoltEffect, flamesLeftWing, flamesRightWing;

    // ---- two heads
    float p1HeadMovementSpeedBase = 0, p1HeadMovementSpeedEnraged = 0;
    float p1InitialHeadAttackDelay = 2, p1HeadAttackDelayBase = 1, p1HeadAttackDelayEnraged = 0.5f;
    float p1HeadTargetSwitchDuration = 10;
    float p1EnrageStartTime = 33, p1EnrageMaxTime = 30;
    float p1MaxMovementSpeed = 4;
    Vec2 p1StartPosition{0, 0.9f};

    // ---- the wings
    float p2EenragedMovementSpeedFactor = 2;
    float p2EnrageStartTime = 33, p2EnrageMaxTime = 30;
    std::vector<std::string> spawnUnitIDs;
    SpawnModule::Patterns spawnPatterns;

    // ---- the aces
    Vec2 p3RestingPosition{0, 0.8f};
    float p3MaxMovementSpeed = 4;
    float p3SquadTargetSwitchDuration = 5;
    Guid<AircraftData> axisEngineerAircraftDbID, axisAirgunnerAircraftDbID, axisAerobaticAircraftDbID;
    Ref<WeaponData> originalRocketWeaponData;                   // values of the rockets that the other aces get when the airgunner falls
    float squadSizeModifier = 1.2f;
    /// Seconds between repairs, and the part of its full health that an ace regains each time. At first, only the engineer
    /// repairs itself. When it is shot down, the other aces begin to do so.
    float squadRepairDelay = 5, squadRepairAmount = 0.1f;
    float squadAdvancedDodgeChance = 0.36f;
    Effect squadRepairEffect, squadHealAura, squadDamageAura, squadDodgeAura;       // each ace gets copies
    Effect dodgeEffectEngineer, dodgeEffectAirgunner, dodgeEffectAerobatic;
    Ref<engine::Material> outlineEngineer, outlineAirgunner, outlineAerobatic;

    // ---- four heads
    float hydraReviveStartingHpPercentage = 0.25f;
    float p4HeadMovementSpeedBase = 8;
    float p4InitialHeadAttackDelay = 2, p4HeadAttackDelayBase = 1;
    float p4HeadReviveDelayBase = 8;
    float p4HeadTargetSwitchDuration = 10;
    float p4MaxMovementSpeed = 4;
    Vec2 p4StartPosition{0, 0.9f};

    // ---- everything
    float p5HeadTargetSwitchDuration = 8;
    float p5SpeedBase = 4, p5StrafingMaxExtend = 0.4f, p5StrafingHeight = 0.9f;
    float p5HeadRegenerationFactor = 10;                        // health points a second that living heads regain
    float p5FirstReviveDelayPerHead = 8, p5HeadReviveDelayBase = 8;
    float p5HydraReviveStartingHpPercentage = 0.25f;

    // ---- how the fight stands
    std::vector<Ref<HydraHead>> currentFightingHeads;
    std::deque<EnemySquadMember> axisSquad;                     // airgunner, engineer, aerobatic
    SpawnModule spawns;

    void Preload(const BossData& data, const EventData_Boss& bossEventData) override;
    void Spawn(ALTITUDE* spawnAltitude) override;
    void EndCurrentPhase() override;
    BossNeeds Needs() const override;
    std::vector<std::string> specialSignalNames() const override { return {"Spawn_Formation", "Airgunner", "Engineer", "Aerobatic"}; }

    /// Lays the wreck on the ground. Called by the clip of the hydra's end.
    void HitGround();

protected:
    void GeneratePhases() override;
    void OnGameOver() override;

private:
    Routine Phase1();
    void P1PhaseSetup();
    void P1Action();

    Routine Phase2();
    void P2PhaseSetup();
    void P2Action();
    bool P2WingsSeriouslyDamaged();

    Routine Phase3();
    void P3PhaseSetup();
    void P3WakeSquad();
    bool P3SquadArrives();
    void P3Action();
    bool AxisSqudDefeated() { return LivingAces().empty(); }

    Routine Phase4();
    void P4PhaseSetup();
    void P4Action();

    Routine Phase5();
    void P5PhaseSetup();
    void P5Action();
    bool TotalDestruction();
    Routine CrashAndBurn();

    // ---- the heads
    std::vector<Ref<HydraHead>> AllHeads() const { return {headFire, headIce, headAir, headLaser}; }
    void CallHeads(std::vector<Ref<HydraHead>> heads, float initialDelay, float attackDelay);
    Routine ExtendHeads();
    void DisableHeadColliders();
    void RegenerateHeads();
    void UpdateFightingHeadTargets(float switchDuration);
    void UpdateHydraHeadAttack();
    bool SnapCheck(HydraHead& head);
    bool AllFightingHeadsKilled();
    void KillFightingHeads();
    void HideLifeBars();

    // ---- the wings
    Routine FightWithWings(void (Boss_Hydra::*action)());
    bool RibbonsDestroyed() const;
    void ToggleWingWeapons(bool enabled);
    void PutOutWingFlames() const;
    void ReActivateWeakspot(WeakSpot& spot);
    void TriggerRibbonLeftDestruction(int forcedDeathType);
    void TriggerRibbonRightDestruction(int forcedDeathType);

    // ---- the aces
    void GenerateSquad();
    void SetupSquadAbilities();
    std::vector<EnemySquadMember*> LivingAces();
    void UpdateRandomTargetsForSquad();
    void ChangeSquadFormationPositions();
    void TransferRocketAbility();
    void TransferRepairAbility();
    void TransferAdvancedDodgeAbility();

    // ---- used by several phases
    Routine GlideTo(Vec2 place, float maxSpeed);
    /// Returns true once every `switchDuration` seconds.
    bool IsTimeToSwitchTargets(float switchDuration);

    ShootingPatternModule shootingPatternModule;
    PatternWeapons p1Weapons, p2Weapons, p3Weapons, p5Weapons;
    EnrageModule enrage;
    float targetSwitchTimer = 0;

    std::deque<Ref<HydraHead>> headsAttackQueue;
    Ref<HydraHead> snappingHead;
    float delayBetweenHeadAttacksCurrent = 0, delayBetweenHeadAttacksTimer = 0;

    Ref<WeakSpot> ribbonRight, ribbonLeft;
    std::vector<Ref<WeakSpot>> rocketLauncherWeakspots;
    bool strafeRight = false;
    float currentSpeed = 0;                                     // of the strafing

    std::array<Vec2, 3> formationPositions;                     // units from the middle of the battle area
    int formationPositionSwitcher = 0;
    float squadRepairTimer = 0;
    std::shared_ptr<WeaponData> rocketData;
    std::shared_ptr<ProjectileData> rocketProjectile;
};

} // namespace Vask
