#pragma once

namespace Vask::GameConstants::PlayerArmy {

// Nothing in the game reads the constants below.
inline constexpr int ARMY_SPACING_FACTOR = 1;

} // namespace Vask::GameConstants::PlayerArmy
