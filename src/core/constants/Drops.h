/*
 * Holds fixed tuning numbers for drops; a changed value takes effect once the sources that include
 * it are rebuilt.
 */
#pragma once

namespace Vask::GameConstants::Drops {

inline constexpr int DROP_SCORE_THRESHOLD = 100;
inline constexpr float DROP_CHANCE_REDUCTION = 0.5f;
inline constexpr int BIG_MEDAL_COLLECT_VALUE = 10;
inline constexpr float COLLECT_ACCELERATION = 60;
inline constexpr float COLLECT_PICK_UP_DISTANCE = 0.3f;
inline constexpr float COLLECT_INITIAL_SPEED = 1;
inline constexpr float EMISSION_RADIUS_MAX = 1;
inline constexpr float EMISSION_RADIUS_MIN = 0.5f;
// Ten of these steps span the range from 0.5 to 1.
inline constexpr float EMISSION_RADIUS_INCREASE = 0.05f;
inline constexpr int MAX_QUALITY_DROP_CRATES_AT_ONCE = 1;

} // namespace Vask::GameConstants::Drops
