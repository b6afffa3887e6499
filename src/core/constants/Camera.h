/*
 * Sets the sizes, transition times and blur limits of the cameras. It adds to the namespace that
 * Altitudes.h opens, so including this header also brings in the scales of the three altitudes.
 */
#pragma once

#include "core/constants/Altitudes.h"

namespace Vask::GameConstants::Camera {

inline constexpr float GAME_CAMERA_DISTANCE = -666;
inline constexpr float MOBILE_BACKGROUND_SHRINK_FACTOR = 0.8f;
inline constexpr float ALTITUDE_CHANGE_TRANSITION_IN_WINGMAN = 0.75f;
inline constexpr float ALTITUDE_CHANGE_TRANSITION_OUT_WINGMAN = 0.75f;
inline constexpr float GAME_CAMERA_MAX_SIZE = 16;
inline constexpr float BACKGROUND_CAMERA_MAX_SIZE = 11;
// This is 8 / 11 written out. It is not the ratio of the two maximum sizes above, 11 / 16 =
// 0.6875, and does not follow when they change.
inline constexpr float GAME_TO_BACKGROUND_RATIO = 0.7272727f;
inline constexpr float BACKROUND_FRAME = 1;
inline constexpr float LAYER_CHANGE_CAMERA_SHORTENED_DURATION_FACTOR = 0.1f;
// A tenth of BLUR_MAX_VALUE, but a separate number: a new maximum leaves this limit where it is.
inline constexpr float BLUR_LIMIT_BEFORE_DISABLE = 0.15f;
inline constexpr float BLUR_MAX_VALUE = 1.5f;

// Nothing in the game reads the constants below.
inline constexpr float MAX_CAM_FOLLOW_SPEED = 3.5f;
inline constexpr float BACKGROUND_CAMERA_PARALLAX_SPEED_MAX = 1;
inline constexpr float ACTION_CAM_TOTAL_ZOOM_TIME_MIN = 1;
inline constexpr float ACTION_CAM_TOTAL_ZOOM_TIME_MAX = 3;
inline constexpr float ACTION_CAM_ZOOM_IN_OUT_TIME_MIN = 0.3f;
// Zooming in and out at this longest time takes 0.5 + 0.5 = 1, which just fits into
// ACTION_CAM_TOTAL_ZOOM_TIME_MIN.
inline constexpr float ACTION_CAM_ZOOM_IN_OUT_TIME_MAX = 0.5f;
inline constexpr float ACTION_CAM_ZOOM_BASE = 0.2f;
inline constexpr float ACTION_CAM_SHAKE_BASE_DURATION = 0.1f;
inline constexpr float ACTION_CAM_WOBBLING_FACTOR = 0.25f;
inline constexpr float BACKGROUND_SIZE_PORTRAIT_SCALE_FACTOR = 0.6f;

} // namespace Vask::GameConstants::Camera
