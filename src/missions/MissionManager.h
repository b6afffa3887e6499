#pragma once

#include "core/InitializableBehaviour.h"

namespace Vask {

/// Runs the mission of a level.
class MissionManager : public InitializableBehaviour<> {
protected:
    Routine InitializeInternalAsync() override { co_return; }
};

} // namespace Vask
