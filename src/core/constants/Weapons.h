/*
 * Holds fixed tuning numbers for weapons, set at compile time and independent of one another.
 */
#pragma once

namespace Vask::GameConstants::Weapons {

inline constexpr float DAMAGE_TICK_FLAME = 0.1f;
// Less than a third of DAMAGE_TICK_FLAME: 0.3 holds three flame ticks but ten of these.
inline constexpr float DAMAGE_TICK_LASER = 0.03f;
inline constexpr float START_WIDTH = 0.1f;
inline constexpr float EXTEND_DURATION = 0.5f;
// Separate from EXTEND_DURATION despite the equal value, so the two can differ.
inline constexpr float RETRACT_DURATION = 0.5f;
inline constexpr float WOBLLING_FACTOR = 0.3f;
inline constexpr float DAMGAE_TICK_TRAIL = 0.3f;

// Nothing in the game reads the constants below.
inline constexpr int PROJECTILE_BUFFER = 10;
inline constexpr float EXPLOSION_EFFECT_SCALE_FACTOR = 0.75f;
inline constexpr float DISTANCE_TILL_MAX_SIZE = 1.2f;
inline constexpr float PROJECTILE_MAX_SCALE_FACTOR = 1;
inline constexpr float DRAG_FACTOR = 2;
inline constexpr float ARBITRARY_LARGE_NUMBER = 666;
inline constexpr float ARBITRARY_NOT_SO_LARGE_NUMBER = 30;
inline constexpr float EFFECT_SCALING_ADJUSTMENT_FACTOR = 1.2f;
inline constexpr float MAX_SHOOTING_ANGLE = 8;

} // namespace Vask::GameConstants::Weapons
