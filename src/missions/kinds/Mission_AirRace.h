#pragma once

#include "core/types/EngineTypes.h"
#include "core/types/MissionTypes.h"
#include "engine/base/Static.h"

namespace Vask {

class Aircraft;

/// A race against one rival, who flies ahead of the players or behind them.
class Mission_AirRace {
public:
    static inline engine::LevelStatic<Ref<Aircraft>> enemy;          // the rival
    static inline engine::LevelStatic<PlayerRole> currentPlayerRole = PlayerRole::Chaser;
    static inline engine::LevelStatic<Vec2> positionOffset = Vec2(0);        // at the highest altitude

    // From the middle of the battle area.
    /// Just inside of it.
    static Vec3 GetEnemyRestingPosition();
    /// Where the rival has gained ground: out of reach, or close to the players.
    static Vec3 GetEnemyAdvancePosition();
};

} // namespace Vask
