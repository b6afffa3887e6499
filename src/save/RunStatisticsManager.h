#pragma once

#include "core/InitializableBehaviour.h"

namespace Vask {

/// Counts what happens in a run.
class RunStatisticsManager : public InitializableBehaviour<> {
protected:
    Routine InitializeInternalAsync() override { co_return; }
};

} // namespace Vask
