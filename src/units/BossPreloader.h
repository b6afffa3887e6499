#pragma once

#include "core/Singleton.h"
#include "database/DropData.h"

#include <utility>
#include <vector>

namespace Vask {

class Boss;
class LevelData;

/// Builds the boss of a level before it starts.
class BossPreloader : public Singleton<BossPreloader> {
public:
    bool useNormalProgress = false;         // the level's progress counts spawns though there is a boss

    /// A level without a boss event has none.
    void Initialize(Ref<LevelData>) {}

    Ref<Boss> bossReference;            // none without one
    bool bossKilled = false;
    bool dropsCollected = false;
    std::vector<std::pair<DropItem, int>> droppedBossItems;     // what it has left, and how many of each
};

} // namespace Vask
