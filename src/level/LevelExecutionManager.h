#pragma once

#include "core/InitializableBehaviour.h"

namespace Vask {

/// The timeline of a level.
class LevelExecutionManager : public InitializableBehaviour<> {
public:
    void StopExecution();

protected:
    Routine InitializeInternalAsync() override;
};

} // namespace Vask
