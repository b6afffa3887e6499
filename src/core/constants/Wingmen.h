/*
 * Holds fixed tuning numbers for wingmen, set at compile time.
 */
#pragma once

namespace Vask::GameConstants::Wingmen {

inline constexpr float FLANK_WINGMAN_SCALE_FACTOR = 0.9f;
inline constexpr float MIDDLE_WINGMAN_SCALE_FACTOR = 0.8f;
inline constexpr float DEFAULT_DODGE_CHANCE = 0.4f;
inline constexpr float FORMATION_SPACING = 0.4f;
inline constexpr float FORMATION_LEFT_RIGHT_SPACE_MOD = 1.1f;
inline constexpr float FORMATION_BOTTOM_SPACE_MOD = 0.85f;
inline constexpr int MAX_DODGE_TRIES = 5;
inline constexpr float SCALING_TIME = 0.5f;
inline constexpr float MAX_REVIVE_TIME = 3;

// Nothing in the game reads the constants below.
inline constexpr float DODGE_TIME = 1;
inline constexpr float SCALING_SIZE = 0.8f;
inline constexpr float BLINK_INTERVAL = 0.1f;

} // namespace Vask::GameConstants::Wingmen
