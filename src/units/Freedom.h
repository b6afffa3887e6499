#pragma once

#include "engine/object/Enum.h"

namespace Vask {

/// What a unit may do, or what may happen to it. To take one of these from a unit or a side for a while, hold a block:
///
///     safety = wingman->Hold(Freedom::BE_TOUCHED);        // until `safety` ends, and nobody else can give it back
///
/// STEER is how players move their aircraft, MOVE how a unit moves by itself.
ENUM(Freedom, STEER, MOVE, FIRE, BE_TOUCHED, BE_HURT, DODGE, USE_SKILLS)
constexpr int freedomCount = int(Freedom::USE_SKILLS) + 1;

/// The players with their wingmen, and everybody else.
ENUM(Side, SQUAD, REST)

} // namespace Vask
