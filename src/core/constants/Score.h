/*
 * Holds fixed tuning numbers for the score and its labels, set at compile time.
 */
#pragma once

namespace Vask::GameConstants::Score {

inline constexpr float MULTIPLIER_LABEL_SCALE_UP_TIME = 0.25f;
inline constexpr float MULTIPLIER_LABEL_SCALE_DOWN_TIME = 0.1f;
inline constexpr float MULTIPLIER_LABEL_SHOWTIME = 20;
// Equals MULTIPLIER_LABEL_SHOWTIME but isn't tied to it; a change here leaves that one at 20.
inline constexpr float COMBO_MAX_TIME = 20;
// An int, so dividing another int by it drops the remainder: 149 / 50 is 2.
inline constexpr int COMBO_STEP_VALUE = 50;
inline constexpr int MULTIPLIER_MAX_VALUE = 30;
inline constexpr float BONUS_SCORE_SHOWTIME = 2;
inline constexpr float BONUS_SCORE_BOSS_MAX_TIME = 100;
inline constexpr float BONUS_SCORE_BOSS_MAX_MOD = 2;
inline constexpr float BONUS_SCORE_PAUSE = 0.5f;
inline constexpr int BONUS_SCORE_MAX_HINDRANCE = 5000;

// Nothing in the game reads the constants below.
inline constexpr float MULTIPLIER_LABEL_SCALE_MAX_VALUE = 1.5f;
inline constexpr float MULTIPLIER_LABEL_MAX_ANGLE = 15;

} // namespace Vask::GameConstants::Score
