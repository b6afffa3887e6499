#pragma once

#include "core/Singleton.h"

namespace Vask {

class Boss;
class LevelData;

/// Builds the boss of a level before it starts.
class BossPreloader : public Singleton<BossPreloader> {
public:
    Ref<Boss> bossReference;                // none in most levels
    bool useNormalProgress = false;         // the level's progress counts spawns though there is a boss

    /// A level without a boss event has none.
    void Initialize(Ref<LevelData>) {}
};

} // namespace Vask
