#pragma once

namespace Vask::GameConstants::Enemies {

inline constexpr float TIME_WHEN_SAVING_DIRECTION = 0.05f;
inline constexpr int DIRECTION_STORAGE_SIZE = 40;
inline constexpr int FRAME_POSITION_STORAGE_SIZE = 10;

// Nothing in the game reads the constants below.
inline constexpr float FADE_OUT_FACTOR = 0.85f;
inline constexpr float CLOSE_TO_SHOOT_MAX_TIME = 1;
inline constexpr float MAX_ENRAGE_RELOAD_MOD = 4;

} // namespace Vask::GameConstants::Enemies
