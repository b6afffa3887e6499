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
    /// Builds the formations that the level has at the current difficulty, once a level.
    Routine InitializeAsync(Ref<LevelData> levelData);

    // ---- the queue
    /// Lets the next formation fly. Returns null if there is none left.
    FormationManager* GetNextFormation();
    /// Removes the next formation from the queue.
    void DispatchNextFormation();
    /// Removes all formations but the last `rest` from the queue.
    void DispatchAllFormations(int rest);
    const std::deque<Ref<FormationManager>>& GetPool() const { return pool; }
    const std::vector<Ref<FormationManager>>& GetActiveFormations() const { return activeFormations; }

    // ---- formations that other classes keep for later
    /// Returns the template of all formations, or null if the content lacks it.
    static SceneObject* GetFormationPrefab();
    FormationManager* GenerateFormation(std::shared_ptr<SpawnUnitData> spawnUnitData);
    void ActivateFormation(FormationManager* formation, bool registerFormation);

    /// Returns the aircraft's formation if it has begun to fly, otherwise null.
    FormationManager* GetFormationManager(const Aircraft* aircraft) const;
    /// Stops the aircraft and its whole formation, or lets them fly on. Each stop needs a call that ends it.
    void BlockAllMotions(Aircraft* aircraft, bool block);

    /// Whether this block of the level's timeline is played at the difficulty.
    static bool BlockHasCorrectDifficulty(const LevelBlockData& block, GameDifficulty difficulty);

    // ---- flight paths
    /// Returns a copy of the flight path, in fractions of the battle area's size. Empty if there is no such path.
    static std::vector<FlightPoint> GetFlightData(const SpawnUnitData& spawnUnitData);
    static std::vector<FlightPoint> GetFlightData(std::string_view flightTypeDBItemID, std::string_view flightVariantID);
    /// Converts a path from fractions of the battle area's size at this altitude to units.
    static void AdjustSplineToAltitude(std::vector<FlightPoint>& path, const ALTITUDE* altitude);

private:
    std::deque<Ref<FormationManager>> pool;
    std::vector<Ref<FormationManager>> activeFormations;
    bool isCreated = false;
};

} // namespace Vask
