#pragma once

#include "bosses/common/BossLine.h"
#include "bosses/eagle/EagleWingman.h"
#include "bosses/eagle/GiantEagle.h"

#include <array>

namespace Vask {

class ElectroEgg;
class Projectile;
class WeaponData;
class ProjectileData;

/// Pritchard's eagle. Its three young (`EagleWingman`) fight while it waits below them; then it lays an egg that shocks
/// the squad, and dives; then it throws ball lightning and screams, and flees. At last the squad gets rockets to shoot it down.
/// In values "of the area", 0 is the middle of the battle area and 1 its edge. Times are seconds.
class Boss_Eagle : public GiantEagle {
public:
    /// The eagle is out of sight when it is this many units above or below the battle area.
    static constexpr float EAGLE_VISIBILITY_DISTANCE_TO_BA = 5;
    enum WeaponSlots { SCREAM_SLOT = 0, GUNNER_SLOT = 1, AEROBATIC_SLOT = 2, ENGINEER_SLOT = 3, BOMB_SLOT = 13 };
    enum WingmanType : std::size_t { AEROBATIC, GUNNER, ENGINEER };
    enum class EggState : std::uint8_t { IN_PREPARATION, DONE };

    std::vector<Ref<SceneObject>> eagleSpriteReference;                 // the parts that change layer and tint

    // ---- the eagle's three young. The extents are of the area.
    Vec2 p1StartPosition{0, 0.9f};                      // of the area
    float p1IntroSpeed = 4;
    float p1InitialDelayTillWingmanActivation = 1;
    Ref<SceneObject> p1WingmanAirgunner, p1WingmanAerobatic, p1WingmanEngineer;
    Ref<SceneObject> p1WingmanAirgunnerMotionAnchor, p1WingmanAerobaticMotionAnchor, p1WingmanEngineerMotionAnchor;
    float p1WingmenTargetSwitchDuration = 10;
    float p1GunnerbaseSpeed = 4, p1GunnerDistanceReference = 4;
    // Factors of the gunner's reload time: near its target, and far from it.
    float p1GunnerShootingSpeedModMin = 0.1f, p1GunnerShootingSpeedModMax = 1;
    float p1AerobaticBaseSpeed = 4, p1AerobaticSpeedChangeDuration = 4;
    float p1AerobaticStrafingHeight = -2, p1AerobaticStrafingExtent = 0.3f;         // the height in units above the middle
    float p1AerobaticStrafingSpeedMin = 2, p1AerobaticStrafingSpeedMax = 4;
    float p1AerobaticDodgeChance = 0.33f;
    float p1EngineerStrafingHeight = 2, p1EngineerStrafingExtent = 0.8f;            // the height in units above the middle
    float p1EngineerBaseSpeed = 4, p1EngineerStrafingSpeed = 6;
    float p1EngineerCrankItUpDuration = 4;
    float p1EngineerHealingFactor = 0.25f;              // part of its full health that the engineer gains by repairing itself
    int p1EngineerExtremeValue = 8;                     // after so many repairs, the values below are reached
    float p1EngineerReloadFactorExtreme = 0.5f, p1EngineerBurstFactorExtreme = 0.5f;
    float p1EngineerSpeedFactorExtreme = 2.5f, p1EngineerMaxHpFactorExtreme = 0.666f;
    Effect p1EngineerCrankItUpFx;
    float p1AerobaticHpForGunnerSpawn = 0.5f, p1AerobaticHpForEngineerSpawn = 0.25f, p1GunnerHpForEngineerSpawn = 0.5f;

    // ---- dives, and the egg
    Vec2 p2MotionCenter{0, 0.5f};                       // of the area
    float p2IntroSpeed = 3, p2ChargeSpeed = 12;
    float p2EnrageStartTime = 20, p2EnrageMaxTime = 20;
    float p2spawnDurationBase = 8, p2spawnDurationEnraged = 6;
    float p2DelayTillFirstSpawn = 2, p2DelayCharge = 1;
    Ref<SceneObject> p2EggTransform, p2EggStartAnchor;
    Ref<ElectroEgg> p2Egg;
    Ref<Switcher> p2EggRecreation;
    Effect eggEmission;
    float p2EggWarningMessageDisplayDuration = 5;
    std::string eggText;                                // text key of what Lisbet, a pilot, says about the first egg

    // ---- ball lightning, and the scream
    float p3EnrageStartTime = 20, p3EnrageMaxTime = 20;
    float p3EagleMaxStrafingSpeed = 3, p3EagleStrafingExtent = 0.3f;                // the extent is of the area
    float electroBombShootingDelayBase = 4, electroBombShootingDelayEnraged = 1;
    std::vector<Ref<SceneObject>> electroBombPositions;
    float electroBombHpModifier = 1;

    // ---- the retreat
    float p4IntroFallbackSpeed = 2.5f, p4FallbackHeight = 0.9f;                     // the height is of the area
    float p4EagleMaxStrafingSpeed = 3, p4EagleStrafingExtent = 0.3f;                // the extent is of the area
    std::string rocketName = "ROCKET_Artefact";
    float rocketDamageMin = 10, rocketDamageMax = 10, rocketReloadTime = 2, rocketShootingSpeed = 4;
    // The eagle can die only while the background camera's y is between these.
    float upperBoundaryForDeath = 80, lowerBoundaryForDeath = 0;
    float p4DeathStruggleDuration = 10;
    Vec2 p4DeathLocation;
    float p4finalDeathTilt = 30, p4DeathFinalScaleModifier = 0.2f;
    Ref<Switcher> theEagleHasLanded;

    // ---- how the fight stands
    std::array<std::unique_ptr<EagleWingman>, 3> p1EagleWingmen;        // by WingmanType
    Ref<WeakSpot> p2EggWeakspot;
    EggState eggState = EggState::IN_PREPARATION;
    bool eagleIsAlive = true;

    void Preload(const BossData& data, const EventData_Boss& bossEventData) override;
    void EndCurrentPhase() override;
    BossNeeds Needs() const override;
    std::vector<std::string> specialSignalNames() const override {
        return {"LOOK_STRAIGHT", "TARGETING", "PING_PONG", "P2_CHARGE", "P2_EGG", "P3_SCREAM"};
    }
    /// Calls one of the eagle's young into the fight, unless it has been called before.
    void SignalWingmanActivation(WingmanType wingman);

    // ---- called by its animation clips
    void EagleScream() override;
    /// Lets the eagle fly off, because it has laid its egg, or is ready to dive.
    void Bukawk() override;
    /// Makes the new egg appear, and switches its electric field on.
    void EggInTheHole() override;

protected:
    void GeneratePhases() override;

private:
    enum Signal { P2_CHARGE = PING_PONG + 1, P2_EGG, P3_SCREAM };

    /// A place for a ball of lightning.
    struct SmallElectroEggAnchors {
        Ref<SceneObject> anchor;
        Ref<Projectile> projectile = {};

        bool HasActiveProjectile();
        void KillIt();
    };

    // ---- while the level loads
    void SetupWingmen();
    void SetupBombs();
    void SetupRockets();

    // ---- the eagle's three young
    Routine Phase1();
    void P1Action();
    bool AllWingmenBeaten();
    void P1PhaseEnded();
    void ChangeLayer(ALTITUDE* newAltitude);
    Routine Fade(Color to);
    Routine DelyaedWingmenDeactivation();

    // ---- dives, and the egg
    Routine Phase2();
    void P2PhaseSetup();
    void SetBirdHighUpInTheSky();
    Routine P2AngryMotherPhase();
    void P2WeakSpotsImmortalityToggle(bool immortal);
    Routine Dive();
    Routine LayEgg();
    bool LeaveDownwards();
    Routine DelayedEnemySpawn();
    void P2Intermezzo();
    void MoveEgg(bool mayWork);
    bool P2WeakSpotsDestroyed();
    void P2PhaseEnded();

    // ---- ball lightning, and the scream
    Routine Phase3();
    void P3Action();
    void P3EvaluateShootingPatternSignal();
    void CheckForElectrobombs();
    Routine DelayedStrafingActivation();
    void P3PhaseEnded();

    // ---- the retreat
    Routine Phase4();
    void ArmSquadWithRockets();
    void P4Action();
    bool Parricide();
    void P4PhaseEnded();
    Routine SkyFall();

    Color shade;                                        // tint of the eagle's pictures
    PatternWeapons p2Weapons, p3Weapons, p4Weapons;
    bool animationFinished = false;                     // set by Bukawk
    bool p2AllowPhaseEnd = false;                       // true while the eagle rests; only then can it be hurt
    engine::Blocks p2Protection;
    BossLine eggLine;

    Ref<BossWeapon> electroBombWeapon;
    std::vector<SmallElectroEggAnchors> electroBombAnchors;
    float electroBombShooTingtimer = 0;
    bool pauseForEagleScream = false;

    bool strafeRight = false;
    float currentStrafingSpeed = 0;
    engine::RoutineHandle escape;
    std::shared_ptr<WeaponData> rocketData;
    std::shared_ptr<ProjectileData> rocketProjectile;
};

} // namespace Vask
