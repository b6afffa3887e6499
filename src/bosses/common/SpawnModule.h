#pragma once

#include "core/types/EngineTypes.h"
#include "core/types/UnitTypes.h"

#include <deque>
#include <string>
#include <vector>

namespace Vask {

class Aircraft;
class FormationManager;
class VaskTimeInformation;

/// The formations that a boss calls in. They are made while the level loads, and are used in turn. If a formation is still
/// flying when its next turn comes, it starts again from the beginning.
class SpawnModule {
public:
    /// The waves in their order. A wave lists its formations by number: 0 is the first name in the constructor's `spawnUnitIDs`.
    /// Names for which GlobalData has no formation are not counted.
    using Patterns = std::vector<std::vector<int>>;

    SpawnModule() = default;
    /// Makes `poolCount` formations for each of `spawnUnitIDs`, which are names in GlobalData::spawnUnitPresets.
    SpawnModule(const std::vector<std::string>& spawnUnitIDs, int poolCount, Patterns spawnPatterns, const VaskTimeInformation* timeRef,
                FACTION faction, bool ignoreForLevelExecution);

    float spawnTimer = 0;               // seconds since the last wave

    /// Sends a wave every `addsSpawnTimingCurrent` seconds. Call it in every frame.
    void CheckForSpawningAdds(float addsSpawnTimingCurrent);
    void SpawnNextAddsNow();
    std::vector<Aircraft*> GetAllAircrafts() const;
    /// Kills all aircraft of the waves that are flying. No more waves come after that.
    void KillAllAdds();

private:
    void Release(FormationManager& formation) const;

    std::vector<std::deque<Ref<FormationManager>>> spawns;      // by number: the copies of a formation, the next to fly first
    Patterns spawnPatterns;
    std::size_t spawnsPatternPointer = 0;
    const VaskTimeInformation* timeRef = nullptr;
    bool holdsTimeline = true;                                  // the level waits until the formations are gone
};

} // namespace Vask
