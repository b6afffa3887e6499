#pragma once

namespace Vask::GameConstants::Sound {

inline constexpr float TIMING_TOLERANCE = 0.05f;

// Nothing in the game reads the constants below.
inline constexpr float IMPACT_SOUND_CHANCE = 0.25f;

} // namespace Vask::GameConstants::Sound
