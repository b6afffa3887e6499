#pragma once

#include "units/aircraft/Aircraft.h"
#include "units/drones/Drone.h"

namespace Vask {

/// A carrier that launches its aircraft while it is on the battle area, until it has none left.
class SpawningAircraft : public Aircraft {
public:
    Guid<AircraftData> aircraftSpawnDbItemID;
    float spawnDelay = 3;                   // seconds between two launches
    int spawnAmount = 1;                    // aircraft in each launch
    int spawnPoolCount = 10;                // aircraft in all
    Ref<SceneObject> spawningPoint;
    bool followTarget = true;               // launched aircraft chase a player; otherwise they drift with the map
    float spawnFollowDuration = 5;          // seconds

    bool allowSpawning = false;

    using Aircraft::Initialize;
    void Initialize(const AircraftSetup& setup) override;
    void UpdateMe() override;
    /// Returns whether the aircraft is on the battle area now. Having been there before does not count.
    bool EnteredBattleAreaCheck(bool) override { return Aircraft::EnteredBattleAreaCheck(false); }
    void ReturnToSpawner(Drone* toReturn);

private:
    void MakeDrones();
    void Launch();
    void EndSpawning() { allowSpawning = false; }

    float spawnTimer = 0;
    std::vector<std::shared_ptr<Drone>> pool;       // all drones, even those that were launched
    std::size_t launched = 0;
};

} // namespace Vask
