#pragma once

#include "core/Singleton.h"

namespace Vask {

class LevelData;

/// The aircraft that a level will need, built before it starts.
class AircraftPool : public Singleton<AircraftPool> {
public:
    Routine InitializeAsync(Ref<LevelData> levelData);
};

} // namespace Vask
