/*
 * Holds fixed tuning numbers for missions, such as times, sizes and pool amounts, without any
 * logic. None is computed from another, so changing one doesn't adjust those related to it.
 */
#pragma once

#include "core/types/EngineTypes.h"

namespace Vask::GameConstants::Missions {

inline constexpr Vec3 ICON_OFFSET{0, 24, 0};
inline constexpr Vec3 POINTING_ARROW_DEFAULT_SIZE{1.25f, 1.25f, 1};
inline constexpr float BOMBING_RESET_TIME = 1;
inline constexpr float BOMB_DROP_DURATION = 1.5f;
inline constexpr float DROP_FINAL_SIZE = 0.4f;
inline constexpr float MIN_COLLISION_RADIUS = 2.5f;
inline constexpr float PICK_UP_MOVEMENT_DURATION = 1;
inline constexpr float SLOW_BACK_MODIFIER = 0.25f;
inline constexpr float SLOW_BACK_MODIFIER_EVADING = 0.75f;
inline constexpr float SLOW_BACK_DURATION = 0.5f;
inline constexpr float SLOW_BACK_DEACCELERATION_TIME = 3;
inline constexpr float RESET_TIME_HITS = 50;
inline constexpr float MIN_TIME_BETWEEN_HITS = 1;
inline constexpr int TARGET_POOLING_AMOUNT = 10;
inline constexpr int CANISTER_POOLING_AMOUNT = 20;
inline constexpr float CANISTER_THROWING_TIME = 0.5f;
inline constexpr float MAX_BLINKING_FREQUENCY = 10;
inline constexpr float HOVER_TIME_DROP = 2;
inline constexpr float PICK_UP_TIME = 2;
// An int among float times, so dividing it by another int drops the remainder: 3 / 2 is 1, not
// 1.5.
inline constexpr int ALARM_PAUSE = 3;
inline constexpr float SENSOR_RADIUS = 2;
inline constexpr float TOTAL_REFUEL_TIME = 3;
inline constexpr float DIVE_TIME = 2;
inline constexpr float SCALING_FACTOR = 2;
inline constexpr float TIME_FOR_CANISTER_THROW = 0.4f;
inline constexpr float TAKE_OVER_FACTOR = 3;

// Nothing in the game reads the constants below.
inline constexpr float BOMB_EJECT_DURATION = 0.5f;
inline constexpr float BOMB_EJECT_SPEED = 2;
// BOMBING_RESET_TIME is a separate constant with the value 1, so changing this one leaves it
// alone.
inline constexpr float RESET_TIME = 3;
inline constexpr int ALLOWED_TOTAL_HITS_EASY = 4;
inline constexpr int ALLOWED_TOTAL_HITS_MEDIUM = 3;
inline constexpr int ALLOWED_TOTAL_HITS_HARD = 3;
inline constexpr float DISTANCE_FACTOR = 25;
inline constexpr float REFUEL_TIME = 2;
// HOVER_TIME_DROP has the same value but is a constant of its own, which a change here doesn't
// reach.
inline constexpr float HOVER_TIME = 2;

} // namespace Vask::GameConstants::Missions
