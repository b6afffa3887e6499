#pragma once

namespace Vask::GameConstants::GeneralIngame {

inline constexpr float VISIBILITY_CHECK_TIMESTEP = 0.25f;
// Seconds until a dead wingman comes back: on EASY, NORMAL and HARD in this order, although the names say otherwise.
inline constexpr float NPC_RESPAWN_TIME_NORMAL = 30;
inline constexpr float NPC_RESPAWN_TIME_HARD = 35;
inline constexpr float NPC_RESPAWN_TIME_EXTREME = 40;
inline constexpr int GHOST_CURSE_MAXIMUM = 10;
inline constexpr int GHOST_DEBUFF_COLLISION_VALUE = 5;
inline constexpr float GHOST_DURATION_MAX = 10;

// Nothing in the game reads the constants below.
inline constexpr float CLOSE_RANGE_OFFSET = 2;
inline constexpr float MAX_ROTATION_ANGLE = 1;
inline constexpr float MAX_RANDOM_START = 2;
inline constexpr float MAX_RANDOM_IDLE_DIFF = 1.5f;
inline constexpr float GHOST_DEBUFF_DURATION = 10;

} // namespace Vask::GameConstants::GeneralIngame
