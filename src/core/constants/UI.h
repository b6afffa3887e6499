/*
 * Holds fixed tuning numbers for the user interface: times, scales, limits and colors, without any
 * logic. They are literals that don't refer to one another, so values that belong together have to
 * be changed together.
 */
#pragma once

#include "core/types/EngineTypes.h"

namespace Vask::GameConstants::UI {

inline constexpr float CRACK_ANIMATION_TIME = 0.3f;
inline constexpr int MIN_DAMAGE_FOR_SCREEN_FX = 20;
inline constexpr float SCREEN_FX_DURATION = 0.5f;
inline constexpr int MAX_BUFFS_IN_ONE_ROW = 5;
// Five in a row and three rows make 15 at most.
inline constexpr int MAX_BUFF_ROW = 3;
inline constexpr float OFFSCREEN_OFFSET = 1000;
inline constexpr float CONTINUE_BAR_TIME = 4;
inline constexpr float RESULTS_MEDAL_SPEED = 10;

// Nothing in the game reads the constants below.
inline constexpr Vec3 ENLARGED_SIZE{1, 1, 1};
// The float divisor keeps the fraction: 150 / 255.0f is about 0.588, whereas 150 / 255 in integers
// is 0.
inline constexpr Color SPLASH_FADE_OVERLAY_COLOR{150 / 255.0f, 150 / 255.0f, 150 / 255.0f, 0.5f};
inline constexpr float CRACK_SHOW_START_HP_RATE = 0.75f;
inline constexpr float SCREEN_TRANSITION_STAMP_TIME_1 = 0.25f;
inline constexpr float SCREEN_TRANSITION_STAMP_TIME_2 = 0.1f;
inline constexpr float SCREEN_TRANSITION_SCALEUP_TIME_SHORT = 0.2f;
inline constexpr float SCREEN_TRANSITION_SCALEUP_TIME_LONG = 0.4f;
// This pair multiplies to 8 * 2 = 16, the row-based pair above to 5 * 3 = 15; a change here
// doesn't touch the latter.
inline constexpr int MAX_BUFFS_IN_ONE_COLOUMN = 8;
inline constexpr int MAX_BUFF_COLOUMN = 2;
inline constexpr float MAX_SCALE_UP_VALUE = 1.2f;
inline constexpr float TEXT_FIELD_OFFSET = 100;
inline constexpr float DELAY_TILL_DESTRUCTION = 0.25f;
inline constexpr float SCALING_SPEED = 8;
inline constexpr float SKULL_SCALEUP_TIME = 0.5f;
inline constexpr float SKULL_FULL_SHOWTIME = 1;
inline constexpr float SKULL_FADEOUT_TIME = 1;
inline constexpr float CINEMATIC_COVER_TRANSITION_TIME = 1;
inline constexpr float CINEMATIC_SOUND_FADEOUT_TIME = 2;
inline constexpr float CONTINUE_BUTTON_MAX_SCALE = 1.2f;
inline constexpr float CONTINUE_BUTTON_MIN_SCALE = 0.8f;
inline constexpr float CONTINUE_BUTTON_SCALE_SPEED = 3;
inline constexpr float RESULTS_STATE_PAUSE = 0.5f;
inline constexpr float RESULTS_SCORE_SPEED = 10000;
inline constexpr float RESULTS_STATE_BONUS_PAUSE = 1.5f;
inline constexpr float LEVEL_XP_BAR_SPEED = 1;
inline constexpr float LEVEL_XP_BAR_FILLTIME_MAX = 2;
inline constexpr int LABEL_FONTSIZE_NORMAL = 180;
inline constexpr int LABEL_FONTSIZE_SMALL = 150;
inline constexpr float WARNING_BLINKING_RATE_MAX = 10;
inline constexpr float WARNING_BLINKING_RATE_MIN = 1;
inline constexpr float WARNING_BLINKING_FADE_IN = 0.25f;
inline constexpr float WARNING_BLINKING_FADE_OUT = 0.5f;
inline constexpr float PLAYER_UI_SMALL_SCALE = 0.75f;
inline constexpr float PLAYER_UI_DEFAULT_SCALE = 1;
inline constexpr float PLAYER_UI_LARGE_SCALE = 1.35f;

} // namespace Vask::GameConstants::UI
