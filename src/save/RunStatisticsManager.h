#pragma once

#include "core/InitializableBehaviour.h"

namespace Vask {

class DamageInfo;
struct HealInfo;

/// Counts what happens in a run.
class RunStatisticsManager : public InitializableBehaviour<> {
public:
    // Records may be null.
    void SomethingHasBeenDamaged(DamageInfo* /*record*/, bool /*goingToDie*/) {}
    void SomethingDied(DamageInfo* /*record*/) {}
    void SomethingHasBeenHealed(HealInfo* /*record*/) {}

protected:
    Routine InitializeInternalAsync() override { co_return; }
};

} // namespace Vask
