#pragma once

#include "bosses/carrier/Shaft.h"
#include "bosses/common/Boss.h"
#include "bosses/common/BossLine.h"
#include "bosses/common/EnrageModule.h"
#include "bosses/common/ShootingPatternModule.h"
#include "bosses/common/Strafe.h"
#include "bosses/common/Truce.h"
#include "engine/base/Curve.h"
#include "engine/object/Guid.h"

namespace engine {
class ParticleSystem;
}

namespace Vask {

class AircraftData;
class CarrierShaftBombingTarget;
class DefenseWeapon;
class DroppedBomb;

/// An aircraft carrier, and its captain's jump jet, the harrier. The squad destroys the turrets from high above, then dives and
/// bombs the lifts while it flies along the deck once. If too few lifts are destroyed, the ship repairs its turrets and all this
/// begins again. Otherwise the captain takes off herself. Times are seconds; `Enraged` values hold at full rage.
class Boss_Carrier : public Boss {
public:
    /// What a lift can launch.
    struct AircraftTuple {
        Guid<AircraftData> aircraftId;
        SpawnUnitData::Modifiers spawnMods;
    };
    /// What one lift launches. The times have an effect only in the second phase.
    struct ShaftTuple {
        int shaftId = 0;
        int AircraftTuplePointer = 0;                       // index in aircraftIdList
        float initialDelayMod = 3;                          // seconds by which the lift's very first launch is delayed
        float spawnDurationMod = 0;                         // added to the time between two launches
    };
    using ShaftSpawns = std::vector<std::vector<int>>;      // launches in their order, each with the IDs of its lifts

    float modifiedScaleAltitudeLow = 0;                     // the level's scale factor for ALTITUDE::LOW; 0 for the usual factor
    int bombsNeededperShaft = 2;
    float dropDuration = 2;                                 // how long a player has to hover until a bomb falls
    float spawnFollowPlayerDuration = 1.5f;
    std::vector<AircraftTuple> aircraftIdList;
    std::vector<ShaftTuple> p1ShaftSpawns;                  // a lift without an entry is covered: no launches, no bombs

    // ---- turrets and lifts
    float p1StartSpeed = 2;
    Vec2 p1DefensePosition{0, 9.38f}, p1GoInStartPosition{0, 9.38f}, p1GoInEndPosition{0, -10};
    float p1TimeToDestroyDefense = 30, p1TimeToDestroyShafts = 12;
    float p1DiveDownDuration = 2, p1BackOffDuration = 2;
    float p1DestroyDefenseBackgroundScrollSpeed = 2, p1DestroyShaftsBackgroundScrollSpeed = 0.5f;
    int p1NecessaryDestroyedShaftsCount = 2;
    Vec2 p1StrafingExtent{0, 0}, p1StrafingSpeedMax{0, 0};  // how far the ship sways (1: to the battle area's edge), and how fast
    float shaftSpawnDelayDefense = 4, shaftSpawnDelayClose = 4;
    ShaftSpawns shaftSpawnSequenceDefense, shaftSpawnSequenceClose;
    std::string diveText, bombText, repairText;             // said once each, by Lisbet, Varro and the captain

    // ---- the harrier
    Ref<SceneObject> p2HarrierTransform;
    Ref<SceneObject> harrierHeart;                          // the part that flashes when the harrier is hit; null: all of it
    std::vector<Ref<Switcher>> turbineDeath;                // one for each turbine, on the turbine's weak spot
    std::vector<Ref<engine::Animator>> turbineAnimator;
    Ref<SceneObject> approachSign;                          // shows where the harrier will come from
    float p2EnrageStartTime = 12, p2EnrageMaxTime = 10;     // seconds of calm, then of growing rage
    bool p2DisableShafts = false;
    float p2HarrierIntroSpeedMax = 6, p2HarrierSpeedBase = 6, p2HarrierSpeedEnrage = 12;
    float p2PrewarnDurationBase = 3, p2PrewarnDurationEnraged = 1;
    // The turbines get ready to fire one after the other; the first value is the seconds from one to the next. Whenever a turbine
    // is destroyed, the reload time of all turbines is multiplied by the second value.
    float p2TurbineStartShootingDelayFactor = 1, p2TurbineKilledShootingSpeedUpFactor = 0.75f;
    float p2ShaftSpawnDurationBase = 10, p2ShaftSpawnDurationEnraged = 3;
    std::string rocketText;                                 // said by Lisbet before the harrier's first rocket

    // ---- the end
    float delayTillDeathDespawn = 6;
    engine::Curve fallDownCurve = engine::Curve::Linear();
    Ref<engine::ParticleSystem> finalExplosion;             // where the harrier comes down
    Ref<Switcher> breakingUp;                               // breaks up the ship when `finalExplosion` starts

    std::vector<Ref<Shaft>> p1Shafts;
    std::vector<Ref<CarrierShaftBombingTarget>> bombingTargets;     // one for each of `p1Shafts`
    std::vector<Ref<DroppedBomb>> droppedBombs;                     // one for each player
    std::vector<Ref<WeakSpot>> p1DefenseWeakspots;
    Ref<WeakSpot> p2HarrierWeakspot;
    std::vector<Ref<BossWeapon>> p2turbineWeapons;

    void Preload(const BossData& data, const EventData_Boss& bossEventData) override;
    void Spawn(ALTITUDE* spawnAltitude) override;
    void Tick() override;
    void EndCurrentPhase() override;
    BossNeeds Needs() const override;
    std::vector<std::string> specialSignalNames() const override { return {"Warning", "1", "2", "3", "4", "5", "6", "7", "8"}; }

    void SignalShaftDestroyed() { ++p1DestroyedShaftsCounter; }
    /// Called by an animation clip when the harrier's engines run.
    void ReadyToDance() { p2HarrierReadyForTakeOff = true; }

protected:
    void GeneratePhases() override;

private:
    enum Slot { FIRE_TURRET };
    enum Signal { WARNING };

    // ---- turrets and lifts
    void SetupDeck();
    void InitializeBombing();
    const ShaftTuple* GetCorrespondingSpawnTuple(int shaftId) const;
    Routine Phase1();
    void P1PhaseSetup();
    Routine P1DestroyDefense();
    Routine P1DiveDown();
    Routine P1DestroyShafts();
    Routine P1BackOff();
    bool EnoughShaftsDestroyed() const { return p1DestroyedShaftsCounter >= p1NecessaryDestroyedShaftsCount; }
    bool P1CarrierDestroyed() { return EnoughShaftsDestroyed() && p1FarAway; }
    void P1PhaseEnded();
    void BeginTruce();
    void SweepOn(float speed);
    void TwoDimensionalStrafing();
    void UpdateShafts(const ShaftSpawns& sequence, float interval);
    bool AllDefenseWeaponsAreDead() const;
    void RespawnDefenseTurrets();
    void GiveUpDeck();
    void ToggleBombingInteraction(bool bombingAllowed);
    void ToggleFireTurretsRotation(bool rotationEnabled);

    // ---- the harrier, and the end
    void SetupHarrier();
    Routine Phase2();
    void P2PhaseSetup();
    Routine BlockPlayerTemporarily();
    void LeaveTheDeck();
    Routine AvengerAutoPilot();
    Routine P2HarrierTakeOff();
    void P2DiveMovement(float speed);
    bool P2HarrierLeftCamera() const;
    void SetHarrierOnTop();
    void ShowApproach(Vec2 from, Vec2 direction);
    Routine P2PrepareToAmbush();
    Routine P2DriveByShooting();
    void UpdateP2EnrageEffect();
    void UpdateP2Shooting();
    void UpdateTimingsForShafts();
    void SpeedUpTurbineWeaponsShooting(bool isOptional, DamageInfo* record);
    bool P2HarrierDestroyed();
    void P2PhaseEnded();
    Routine FallingSkies();
    Routine DeathOfTheIronLady();

    ShootingPatternModule shootingPatternModule;
    PatternWeapons p1Weapons, p2Weapons;
    EnrageModule enrage;

    std::vector<Ref<DefenseWeapon>> p1DefenseWeapons;       // one for each of the turrets' weak spots
    std::vector<Ref<BossWeapon>> p1FireTurrets;
    Truce truce;
    BossLine diveLine, bombLine, repairLine, rocketLine;
    bool p1FarAway = true;                                  // the squad is high above the deck
    int p1DestroyedShaftsCounter = 0;
    float shaftSpawnTimer = 0;
    std::size_t shaftSpawnSequencePointer = 0;
    Strafe strafeX, strafeY;

    std::vector<BossFlight> p2HarrierSplines;
    bool p2HarrierReadyForTakeOff = false;
    Truce intermission;                                     // players cannot steer while the harrier takes off
    float p2HarrierSpeedCurrent = 0, p2PrewarnDurationCurrent = 0, p2ShaftSpawnDurationCurrent = 0;
    int p2NextShootingPattern = 0;
    bool isWarning = false;                                 // the pattern has given its warning signal in this frame
    engine::Block harrierIsHidden;                          // keeps the harrier from being hurt between two attacks
};

/// Passes the events of the carrier's animation clips on to the carrier that is in the fight.
class CarrierAnimationHelper : public Component {
public:
    void ReadyToDance();
};

} // namespace Vask
