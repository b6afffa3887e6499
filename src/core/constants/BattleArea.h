#pragma once

namespace Vask::GameConstants::BattleArea {

inline constexpr float BATTLE_AREA_XY_RATIO = 1.6f;
inline constexpr float EXTENSION_FACTOR = 1.2f;
inline constexpr float INNER_FACTOR = 0.9f;

// Nothing in the game reads this.
inline constexpr float PORTRAIT_MODE_HEIGHT_SCALING = 0.8f;

} // namespace Vask::GameConstants::BattleArea
