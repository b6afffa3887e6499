#pragma once

#include "units/aircraft/Aircraft.h"
#include "units/drones/Drone.h"

namespace Vask {

/// Launches the aircraft that it carries while it is on the battle area, until it has none left.
class SpawningAircraft : public Aircraft {
public:
    Guid<AircraftData> aircraftSpawnDbItemID;
    float spawnDelay = 3;                   // seconds between two launches
    int spawnAmount = 1;                    // at a time
    int spawnPoolCount = 10;                // in all
    Ref<SceneObject> spawningPoint;
    bool followTarget = true;               // they chase a player; else they drift with the map
    float spawnFollowDuration = 5;          // seconds

    bool allowSpawning = false;

    using Aircraft::Initialize;
    void Initialize(const AircraftSetup& setup) override;
    void UpdateMe() override;
    /// Always returns whether it is inside now.
    bool EnteredBattleAreaCheck(bool) override { return Aircraft::EnteredBattleAreaCheck(false); }
    void ReturnToSpawner(Drone* toReturn);

private:
    void MakeDrones();
    void Launch();
    void EndSpawning() { allowSpawning = false; }

    float spawnTimer = 0;
    std::vector<std::shared_ptr<Drone>> pool;       // also those that have left
    std::size_t launched = 0;
};

} // namespace Vask
