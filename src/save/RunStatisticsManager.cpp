/*
 * Keeps the counters of a run and raises events for score and medals; the kill counters change
 * silently.
 */
#include "save/RunStatisticsManager.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(RunStatisticsManager, InitializableBehaviourBase)

void RunStatisticsManager::IncreaseValue(RunStatisticsValues value, int amount) {
    // Added before the events, so listeners already read the new total.
    statistic[std::size_t(value)] += amount;
    if (value == RunStatisticsValues::Score) OnScoreChanged(this);
    if (value == RunStatisticsValues::CollectedMedals) OnCollectedMedalsChanged(this);
}

} // namespace Vask
