#pragma once

#include "core/Singleton.h"

namespace Vask {

class LevelData;

/// The enemy formations of a level, built before it starts.
class FormationPreloader : public Singleton<FormationPreloader> {
public:
    Routine InitializeAsync(Ref<LevelData> levelData);
};

} // namespace Vask
