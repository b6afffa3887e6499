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

/// The formations that a boss calls in. They are made while the level loads and take turns: one that is still flying when its
/// turn comes again begins anew.
class SpawnModule {
public:
    /// Waves in the order in which they come. Each has the indices of its presets in `spawnUnitIDs`, not counting unknown ones.
    using Patterns = std::vector<std::vector<int>>;

    SpawnModule() = default;
    /// Makes `poolCount` formations for each of these `spawnUnitPresets` of the global record.
    SpawnModule(const std::vector<std::string>& spawnUnitIDs, int poolCount, Patterns spawnPatterns, const VaskTimeInformation* timeRef,
                FACTION faction, bool ignoreForLevelExecution);

    float spawnTimer = 0;               // seconds since the last wave

    /// Sends a wave every so many seconds. Call it in every frame.
    void CheckForSpawningAdds(float addsSpawnTimingCurrent);
    void SpawnNextAddsNow();
    std::vector<Aircraft*> GetAllAircrafts() const;
    /// Kills all that are flying. No more waves come after that.
    void KillAllAdds();

private:
    void Release(FormationManager& formation) const;

    std::vector<std::deque<Ref<FormationManager>>> spawns;      // by preset, the next one first
    Patterns spawnPatterns;
    std::size_t spawnsPatternPointer = 0;
    const VaskTimeInformation* timeRef = nullptr;
    bool holdsTimeline = true;                                  // the level waits until the formations are gone
};

} // namespace Vask
