/*
 * Holds the players' colors and fixed tuning numbers, all set at compile time.
 */
#pragma once

#include "core/types/EngineTypes.h"

namespace Vask::GameConstants::Player {

// Channels run from 0 to 1, so byte values are divided by 255. The divisor must be a float: 233 /
// 255 in integers is 0, while 233 / 255.0f is about 0.914.
inline constexpr Color P1_COLOR{1, 233 / 255.0f, 1 / 255.0f, 1};
inline constexpr Color P2_COLOR{1 / 255.0f, 155 / 255.0f, 254 / 255.0f, 1};
inline constexpr Color P3_COLOR{1, 133 / 255.0f, 0, 1};
inline constexpr Color P4_COLOR{156 / 255.0f, 254 / 255.0f, 0, 1};
inline constexpr float PLAYER_TILT_FACTOR = 18;
inline constexpr float MINIMUM_POSITION_OFFSET = 0;
inline constexpr float MAXIMUM_POSITION_OFFSET = 2;
inline constexpr float MINIMUM_JOYSTICK_SENSITIVITY = 0.5f;
inline constexpr float MAXIMUM_JOYSTICK_SENSITIVITY = 2;
inline constexpr float ATTRACTOR_DISTANCE = 3;
inline constexpr float PLAYER_DEATH_KILLING_TIME = 0.5f;
inline constexpr float MULTIPLAYER_DEATH_WAITING_TIME = 1;
inline constexpr int LEVEL_UP_BASE_STEP = 50;
inline constexpr float LEVEL_UP_INCREASE_FACTOR = 1.34f;
inline constexpr float PLAYER_RESPAWN_BACK_TO_BATTLEAREA_TIME = 1;
// Negative, so adding it to a coordinate lowers the value and subtracting it raises it.
inline constexpr float DISTANCE_TO_BORDER = -0.8f;

// Nothing in the game reads the constants below.
inline constexpr float HALF_PLANE_WIDTH_IN_PIXELS = 30;
inline constexpr float PLAYER_DEATH_WAITING_TIME = 1;
inline constexpr float JOYSTICK_TOLERANCE = 0.03f;
inline constexpr float DEFAULT_FAKTOR = 0.5f;
inline constexpr float DEFAULT_DPI = 188.039f;
inline constexpr float DEFAULT_HEIGHT = 1280;

} // namespace Vask::GameConstants::Player
