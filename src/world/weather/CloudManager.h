#pragma once

#include "core/update/InitializableBehaviour.h"

namespace Vask {

class LevelData;

/// The clouds of a level.
class CloudManager : public InitializableBehaviour<Ref<LevelData>> {
protected:
    Routine InitializeInternalAsync(Ref<LevelData> levelData) override;
};

} // namespace Vask
