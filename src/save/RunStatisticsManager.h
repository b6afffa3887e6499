#pragma once

#include "core/InitializableBehaviour.h"
#include "engine/object/Enum.h"
#include "engine/object/Event.h"
#include "units/UnitTypes.h"

#include <array>

namespace Vask {

class DamageInfo;
struct HealInfo;

ENUM(RunStatisticsValues, Score, CollectedMedals, KilledEnemies, KilledGroundUnits)

/// Counts what happens in a run.
class RunStatisticsManager : public InitializableBehaviour<> {
public:
    engine::Event<RunStatisticsManager*> OnScoreChanged, OnCollectedMedalsChanged;
    /// Who attacks, who is hit, and whether that will kill it.
    engine::Event<UnitType, UnitType, bool, DamageInfo*> OnDamaged;

    int GetValue(RunStatisticsValues value) const { return statistic[std::size_t(value)]; }
    void IncreaseValue(RunStatisticsValues value, int amount);

    // Records may be null.
    void SomethingHasBeenDamaged(DamageInfo* /*record*/, bool /*goingToDie*/) {}
    void SomethingDied(DamageInfo* /*record*/) {}
    void SomethingHasBeenHealed(HealInfo* /*record*/) {}

protected:
    Routine InitializeInternalAsync() override { co_return; }

private:
    std::array<int, 4> statistic{};
};

} // namespace Vask
