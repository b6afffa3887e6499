#pragma once

#include "core/InitializableBehaviour.h"

namespace Vask {

/// Runs the mission of a level.
class MissionManager : public InitializableBehaviour<> {
public:
    /// Lets the mission set up its part on the map.
    void InitializeBackgroundMission() {}

protected:
    Routine InitializeInternalAsync() override { co_return; }
};

} // namespace Vask
