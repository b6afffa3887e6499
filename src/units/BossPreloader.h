#pragma once

#include "core/Singleton.h"

namespace Vask {

class LevelData;

/// Builds the boss of a level before it starts.
class BossPreloader : public Singleton<BossPreloader> {
public:
    /// A level without a boss event has none.
    void Initialize(Ref<LevelData>) {}
};

} // namespace Vask
