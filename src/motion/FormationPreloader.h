#pragma once

#include "core/CoreTypes.h"
#include "core/Singleton.h"

namespace Vask {

class LevelData;
struct LevelBlockData;

/// The enemy formations of a level, built before it starts.
class FormationPreloader : public Singleton<FormationPreloader> {
public:
    Routine InitializeAsync(Ref<LevelData> levelData);

    /// Whether the block is played at this difficulty.
    static bool BlockHasCorrectDifficulty(const LevelBlockData& block, GameDifficulty difficulty);
};

} // namespace Vask
