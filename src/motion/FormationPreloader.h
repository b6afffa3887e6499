#pragma once

#include "core/CoreTypes.h"
#include "core/Singleton.h"
#include "motion/FollowSplineMotion.h"
#include "world/WorldTypes.h"

#include <deque>

namespace Vask {

class Aircraft;
class FormationManager;
class LevelData;
struct LevelBlockData;

/// The enemy formations of a level, built before it starts. They wait in the order in which the timeline will ask for them,
/// and it asks for every one, if only to leave it out.
class FormationPreloader : public Singleton<FormationPreloader> {
public:
    std::vector<Ref<FormationManager>> activeFormations;

    Routine InitializeAsync(Ref<LevelData> levelData);

    // ---- from the queue. Null when there are no more.
    /// Switched on.
    FormationManager* GetNextFormation();
    void DispatchNextFormation() { TakeNext(); }
    /// Until so many are left.
    void DispatchAllFormations(int rest);
    const std::deque<Ref<FormationManager>>& GetPool() const { return pool; }

    // ---- for others who have formations of their own
    FormationManager* GenerateFormation(const std::shared_ptr<SpawnUnitData>& spawnUnitData);
    void ActivateFormation(FormationManager* formation, bool registerFormation);
    FormationManager* GetFormationManager(const Aircraft* aircraft) const;
    /// The aircraft's, and those of the formation that it flies in.
    void BlockAllMotions(Aircraft* aircraft, bool block) const;

    /// Whether the block is played at this difficulty.
    static bool BlockHasCorrectDifficulty(const LevelBlockData& block, GameDifficulty difficulty);

    /// The path of a spawn in the units of its altitude; null when there is none.
    static FollowSplineMotion::FlightData GetFlightData(const SpawnUnitData& spawnUnitData);
    static FollowSplineMotion::FlightData GetFlightData(std::string_view flightTypeDBItemID, std::string_view flightVariantID,
                                                        ALTITUDE_ENUM altitude);
    /// From parts of the battle area to units.
    static void AdjustSplineToAltitude(std::vector<FlightPoint>& path, ALTITUDE_ENUM altitude);

private:
    FormationManager* TakeNext();

    std::deque<Ref<FormationManager>> pool;
    bool isCreated = false;
};

} // namespace Vask
