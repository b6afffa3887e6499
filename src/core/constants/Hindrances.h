#pragma once

#include "core/types/EngineTypes.h"

namespace Vask::GameConstants::Hindrances {

inline constexpr Color PALE_COLOR{1, 1, 1, 0.8f};
inline constexpr Color POISON_COLOR{0, 1, 0, 1};

// Nothing in the game reads the constants below.
inline constexpr Vec2 SLEEPING_SPEED{3, 1};
inline constexpr float MAX_RADIUS = 0.5f;     // in spite of the names, smaller than MIN_RADIUS
inline constexpr float MIN_RADIUS = 3;
inline constexpr float RADIUS_TRANSITION_DURATION = 1;
inline constexpr float MOVEMENT_RADIUS = 1.5f;
inline constexpr float MAX_WAITING_TIME = 0.75f;
inline constexpr float MAX_TUMBLING_AMPLITUDE = 3;
inline constexpr float POISONED_SHAKE_MOD = 5;

} // namespace Vask::GameConstants::Hindrances
