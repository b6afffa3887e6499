#pragma once

#include "core/types/AudioTypes.h"
#include "database/levels/FlightPathData.h"
#include "database/levels/SpawnUnitData.h"
#include "engine/base/BlockCount.h"
#include "engine/object/Event.h"
#include "motion/MotionHandler.h"

#include <memory>
#include <vector>

namespace Vask {

class Aircraft;
class AircraftData;
class SpotCircleMotion;
class SubFormation;

/// A formation of enemies: up to seven rows of up to seven aircraft, in the places that its spawn record sets. The rows stay
/// equally far apart or, in a loose formation, each aircraft flies by itself. The formation is built before the level starts, and
/// waits switched off. When its last aircraft has gone it switches itself off again.
class FormationManager : public VaskModularUnit {
public:
    Ref<SubFormation> subFormationPrefab;       // each row or single aircraft is a copy of it

    engine::Event<SubFormation*> onFirstSubformationEnteredBattleArea;      // once each time the formation is switched on

    /// Builds the formation. Without a flight path or known aircraft it stays empty.
    void Initialize(std::shared_ptr<SpawnUnitData> spawn, VaskTimeInformation* clock);
    using VaskModularUnit::Initialize;
    /// Switches the formation on or off. Without `registerFormation`, nobody aims at its aircraft.
    void ToggleFormationActivity(bool enabled, bool registerFormation);
    void PlayIdleSounds();
    /// Moves the formation farther away if players who fly higher, or have a wide display, would otherwise see it appear.
    void AdjustSpawnPosition(const ALTITUDE* playerAltitude);
    /// Brings all aircraft back to life, in their places, at another altitude. Then the formation can be switched on again.
    void ResetFormation(ALTITUDE* newAltitude);

    /// Returns the rows from the rearmost to the foremost, or single aircraft in that order. Entries may be null, or have no
    /// aircraft.
    const std::vector<Ref<SubFormation>>& GetSubFormations() const { return subFormations; }
    std::vector<Aircraft*> GetAircrafts() const;

    void Tick() override;

private:
    /// What the set-up has worked out from the records.
    struct Plan {
        std::shared_ptr<const std::vector<FlightPoint>> flightPath;
        const AircraftData* firstAircraft = nullptr;
        float speed = 0;                        // of the slowest aircraft
        float radius = 0;                       // of the largest aircraft
        float rowSpacing = 0;
        Vec2 orientation{0, 1};
        Vec2 start{0};                          // where the rearmost row begins
        std::vector<std::shared_ptr<SpotCircleMotion>> circles;
    };

    // ---- set-up
    bool MakePlan(Plan& plan) const;
    bool MeasureAircraft(Plan& plan) const;
    bool IsTaken(std::size_t subFormation) const;
    void MakeSubFormations();
    void SetUpSubFormation(std::size_t index, Plan& plan);
    MotionHandler::Motion MakeMotion(SubFormation& moved, int column, Plan& plan) const;
    void SpreadOnCircle(const Plan& plan);
    void Sort(bool together) const;

    // ---- every frame
    void CheckEntering();
    bool KeepTogether();
    void CatchUp(std::size_t row);
    float GetSquareDistanceToPredecessor(std::size_t row) const;
    void CheckEnrage();
    void AnswerLosses(int lost);
    void CheckEnrageActive();
    void ModifyShootingTimes(float seconds);

    std::shared_ptr<SpawnUnitData> spawnUnitData;
    std::vector<Ref<SubFormation>> subFormations;
    std::vector<float> distanceSpeedModifiers;  // by row: the speed factor that keeps the distance to the row ahead
    Vec2 formationSpawnOrientation{0, 1};       // the first direction of flight
    float rowSpacingSqr = 1;
    bool isJumper = false;
    bool playsEngineSound = false;              // each row has one engine sound; otherwise each aircraft has its own sound
    EngineType aircraftsEngineType{};
    bool notYetEnteredBattleArea = true;
    bool fromSouth = false;
    engine::Block comesFromSouth;               // while the formation is on, counts it in PilotSystem::enemiesFromSouth

    // ---- enragement
    /// With EnrageType::TIME: seconds until the aircraft shoot faster. With ACTIVE: delays the first count of enemies by a frame
    /// if the record's `enrageTime` is 0.
    float enrageTimer = 0;
    int enrageCount = 0;                        // losses that the survivors have answered by shooting faster
    int estimatedAircraftCount = 0;
    int activeEnemiesAtStart = -1;              // at the players' altitude when the formation reached the battle area; -1 before
    bool isEnraged = false;
    bool lowestModReached = false;              // a weapon has its shortest reload time, so none gets any faster
};

} // namespace Vask
