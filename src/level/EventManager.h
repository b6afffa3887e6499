#pragma once

#include "core/InitializableBehaviour.h"

namespace Vask {

class LevelData;

/// Makes the events of a level before it starts, and runs them.
class EventManager : public InitializableBehaviour<Ref<LevelData>> {
protected:
    Routine InitializeInternalAsync(Ref<LevelData> levelData) override;
};

} // namespace Vask
