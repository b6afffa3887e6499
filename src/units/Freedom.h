#pragma once

#include "engine/object/Enum.h"

namespace Vask {

/// What a unit may do, or what may happen to it. To take such a freedom from a unit or a side for a while, hold a block:
///
///     safety = wingman->Hold(Freedom::BE_TOUCHED);        // nothing can touch the wingman until `safety` ends
///
/// STEER is how players move their aircraft, MOVE how a unit moves by itself.
ENUM(Freedom, STEER, MOVE, FIRE, BE_TOUCHED, BE_HURT, DODGE, USE_SKILLS)
constexpr int freedomCount = int(Freedom::USE_SKILLS) + 1;

/// The players with their wingmen, and everybody else.
ENUM(Side, SQUAD, REST)

} // namespace Vask
