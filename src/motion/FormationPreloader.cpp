#include "motion/FormationPreloader.h"

#include "database/LevelData.h"
#include "engine/object/Fields.h"

#include <algorithm>

namespace Vask {

FIELDS(FormationPreloader, UpdateBaseMono)

Routine FormationPreloader::InitializeAsync(Ref<LevelData>) { co_return; }

bool FormationPreloader::BlockHasCorrectDifficulty(const LevelBlockData& block, GameDifficulty difficulty) {
    return std::ranges::none_of(block.conditions, [&](const LevelBlockData::LevelBlockCondition& condition) {
        if (condition.conditionType == BlockPrerequisites::Difficulty) return condition.gamedifficulty != difficulty;
        return condition.conditionType == BlockPrerequisites::NotDifficulty && condition.notGamedifficulty == difficulty;
    });
}

} // namespace Vask
