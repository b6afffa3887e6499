/*
 * Fixes the goals of the achievements and the times of their popup when the game is compiled.
 * Goals are whole numbers and times are floats, so a calculation that mixes them is done in
 * floats.
 */
#pragma once

namespace Vask::GameConstants::Achievements {

inline constexpr float ACHIEVEMENT_POPUP_DURATION = 4;
inline constexpr int SHOOT_DOWN_AIRCRAFT = 10000;
inline constexpr int REACH_STELMAR_LEVEL = 30;
inline constexpr int SHOOT_DOWN_ACTIVE_ABILITY = 700;
inline constexpr int ACCOMPLISH_EXTRA_MISSIONS = 20;
inline constexpr int DESTROY_GROUND_UNITS = 50;
inline constexpr int DIFFERENT_VASK_BEATEN = 5;
inline constexpr int DIFFERENT_AIRCRAFT_TYPE_KILLED = 20;
inline constexpr int UNLOCKED_AIRCRAFT_TYPES = 5;
inline constexpr int KILLS_WITH_FLAMETHROWER = 1500;
inline constexpr int KILLS_WITH_LASER = 200;
// The time allowed for these kills is not TIME_TO_KILL below, which has no reader, so changing
// that one does not make this goal easier or harder.
inline constexpr int KILLS_IN_TIME = 35;
inline constexpr int KILLS_BY_CRASHING = 125;
inline constexpr int HITPOINTS_REPAIRED = 30000;
inline constexpr int CROW_COUNT = 25;
inline constexpr int FEARS_COUNT = 50;
inline constexpr int KILLS_WITH_DARKNESS = 15;
inline constexpr int ACE_NIGHTMARE_COUNT = 12;

// Nothing in the game reads the constants below.
inline constexpr float ACHIEVEMENT_POPUP_MOVE_TIME = 0.1f;
inline constexpr float TIME_TO_KILL = 1;

} // namespace Vask::GameConstants::Achievements
