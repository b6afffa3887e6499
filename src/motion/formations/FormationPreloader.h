#pragma once

#include "core/Singleton.h"
#include "core/types/CoreTypes.h"

#include <deque>
#include <memory>
#include <string_view>
#include <vector>

namespace Vask {

class Aircraft;
class FormationManager;
class LevelData;
struct ALTITUDE;
struct FlightPoint;
struct LevelBlockData;
struct SpawnUnitData;

/// The enemy formations of a level, built before it starts and handed out in the order of the timeline.
class FormationPreloader : public Singleton<FormationPreloader> {
public:
    /// Once a level, with what its difficulty leaves of it.
    Routine InitializeAsync(Ref<LevelData> levelData);

    // ---- the queue
    /// The next one, which begins to fly. Null when there is no more.
    FormationManager* GetNextFormation();
    /// The timeline leaves one out.
    void DispatchNextFormation();
    /// Only the last ones stay.
    void DispatchAllFormations(int rest);
    const std::deque<Ref<FormationManager>>& GetPool() const { return pool; }
    const std::vector<Ref<FormationManager>>& GetActiveFormations() const { return activeFormations; }

    // ---- one that somebody keeps for later
    /// The template of all formations. Null when the content lacks it.
    static SceneObject* GetFormationPrefab();
    FormationManager* GenerateFormation(std::shared_ptr<SpawnUnitData> spawnUnitData);
    void ActivateFormation(FormationManager* formation, bool registerFormation);

    /// Among those that have begun to fly; null for who flies alone.
    FormationManager* GetFormationManager(const Aircraft* aircraft) const;
    /// Of the aircraft, and of its whole formation. Every block needs its release.
    void BlockAllMotions(Aircraft* aircraft, bool block);

    /// Whether the block is played at this difficulty.
    static bool BlockHasCorrectDifficulty(const LevelBlockData& block, GameDifficulty difficulty);

    // ---- flight paths
    /// A copy, in parts of the battle area. Empty when there is no such path.
    static std::vector<FlightPoint> GetFlightData(const SpawnUnitData& spawnUnitData);
    static std::vector<FlightPoint> GetFlightData(std::string_view flightTypeDBItemID, std::string_view flightVariantID);
    /// From parts of the battle area to units, as large as it is at this altitude.
    static void AdjustSplineToAltitude(std::vector<FlightPoint>& path, const ALTITUDE* altitude);

private:
    std::deque<Ref<FormationManager>> pool;
    std::vector<Ref<FormationManager>> activeFormations;
    bool isCreated = false;
};

} // namespace Vask
