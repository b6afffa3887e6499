/*
 * Holds fixed tuning numbers for motions; each is a literal of its own, so a change to one doesn't
 * carry over to another.
 */
#pragma once

#include "core/types/EngineTypes.h"

namespace Vask::GameConstants::Motions {

inline constexpr float SLOW_DOWN_DISTANCE = 2;
inline constexpr float FOLLOW_DURATION = 10;
inline constexpr float MIN_SPEED = 0.2f;
inline constexpr float SLOW_TURN_FACTOR = 3;
inline constexpr float STRENGTH = 6;
inline constexpr float KNOCK_TIME = 0.2f;
inline constexpr float KNOCK_DELAY = 0.05f;
inline constexpr float TILT_AMPLITUDE = 10;
inline constexpr float MOVE_AMPLITUDE = 0.1f;
inline constexpr float SCALE_AMPLITUDE = 0.03f;
inline constexpr float JUMPER_VANISH_PAUSE = 2;
// Slightly less than two thirds: multiplied by 3 it gives 1.998, not 2.
inline constexpr float JUMP_FX_OVERLAP = 0.666f;

// Nothing in the game reads the constants below.
inline constexpr Vec2 STAND_STILL_HOVER_INCREASE{2, 2};
inline constexpr float POSITION_TOLERANCE = 0.1f;
// Weapons has a DRAG_FACTOR of the same value; the namespaces keep the two apart.
inline constexpr float DRAG_FACTOR = 2;
inline constexpr float DEACCELERATION_TOLERANCE = 4;
inline constexpr float STAND_STILL_BOUNDARY = 0.01f;
inline constexpr float IDLE_BOUNDARY = 2;
inline constexpr float JUMPER_REAPPEAR_PAUSE = 1;

} // namespace Vask::GameConstants::Motions
