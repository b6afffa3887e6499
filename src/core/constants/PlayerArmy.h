#pragma once

namespace Vask::GameConstants::PlayerArmy {

inline constexpr int ARMY_SPACING_FACTOR = 1;

} // namespace Vask::GameConstants::PlayerArmy
