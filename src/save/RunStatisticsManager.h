#pragma once

#include "core/InitializableBehaviour.h"
#include "engine/object/Enum.h"
#include "engine/object/Event.h"

#include <array>

namespace Vask {

ENUM(RunStatisticsValues, Score, CollectedMedals, KilledEnemies, KilledGroundUnits)

/// Counts what happens in a run.
class RunStatisticsManager : public InitializableBehaviour<> {
public:
    engine::Event<RunStatisticsManager*> OnScoreChanged, OnCollectedMedalsChanged;

    int GetValue(RunStatisticsValues value) const { return statistic[std::size_t(value)]; }
    void IncreaseValue(RunStatisticsValues value, int amount);

protected:
    Routine InitializeInternalAsync() override { co_return; }

private:
    std::array<int, 4> statistic{};
};

} // namespace Vask
