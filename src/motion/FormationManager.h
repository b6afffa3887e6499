#pragma once

#include "audio/AudioTypes.h"
#include "motion/FollowSplineMotion.h"
#include "motion/SubFormation.h"

namespace engine {
class Template;
}

namespace Vask {

class AircraftData;
class SpotCircleMotion;

/// A formation of enemies, as the level's timeline names it: up to 49 aircraft in 7 rows that fly together, or each by
/// itself. It waits, switched off, until its time comes, and is off again when nobody of it is left.
class FormationManager : public VaskModularUnit, public IHasMotion {
public:
    Ref<SceneObject> subFormationPrefab;        // what rows are made from

    using VaskModularUnit::Initialize;
    void Initialize(const std::shared_ptr<SpawnUnitData>& spawn, VaskTimeInformation* clock);
    /// Everybody comes back, at another altitude. Switching it on is up to the caller.
    void ResetFormation(ALTITUDE* newAltitude);
    void ToggleFormationActivity(bool enabled, bool registerFormation);
    /// Further back when the players' battle area is the larger one.
    void AdjustSpawnPosition(const ALTITUDE* playerAltitude);

    std::vector<SubFormation*> GetSubFormations() const;
    std::vector<Aircraft*> GetAircrafts() const;
    engine::Event<SubFormation*> onFirstSubformationEnteredBattleArea;      // once for each time it is switched on

    bool isJumper() const override;
    void Tick() override;

private:
    static constexpr int rows = 7;

    void MakeSubFormations();
    bool HasAircraft(int row, int column) const;
    bool RowHasAircraft(int row) const;
    SubFormationSetup::Slot SlotOf(int row, int column) const;
    void SetUpRow(int row, Vec2 place);
    MotionHandler::Motion MakeMotion(SubFormation& moved, Vec2 lateralOffset, float circleRadius);
    void SetUp(SubFormation& formation, std::vector<SubFormationSetup::Slot> slots, MotionHandler::Motion motion, Vec2 place);
    void SpreadCircles();
    void SortAircraft(bool together);

    void KeepSpacing(std::size_t row);
    void CountFromSouth(bool isActive);
    void PlaySounds(bool isFlyBy);

    std::shared_ptr<SpawnUnitData> spawnUnitData;
    Ref<AircraftData> thisAircraftData;         // of the first kind
    FollowSplineMotion::FlightData flightData;
    Vec2 formationSpawnOrientation{0, 1};
    float formationSpeed = 0;
    float formationRadius = 0;
    float rowSpacing = 0;
    std::vector<Ref<SubFormation>> subFormations;       // 7 rows, or 49 singles; none where there is nobody
    std::vector<float> previousSpeedModifier;           // of each, from keeping the spacing
    std::vector<std::shared_ptr<SpotCircleMotion>> circles;
    bool notYetEnteredBattleArea = true;
    bool fromSouth = false;
    bool countsFromSouth = false;
    bool isBuilt = false;

    // ---- getting angry: the fewer are left, or the longer it takes, the faster they shoot
    void CheckEnrage();
    void CheckLosses(int lost);
    void ModifyShootingTimes(float seconds);

    float enrageTimer = 0;
    int enrageCount = 0;                        // losses that were answered
    bool isEnraged = false;
    bool lowestModReached = false;
    int activeEnemiesAtStart = -1;              // below 0 until they are counted
    int estimatedAircraftCount = 0;
};

} // namespace Vask
