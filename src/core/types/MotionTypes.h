#pragma once

#include "engine/object/Enum.h"

namespace Vask {

/// Where a flying unit points its nose: at a set angle, along its path, or at its target. For an enemy, this can be a player or
/// a computer pilot; in Event_Move, it is the leader. With NONE, motions leave its angle as it is, and Event_Move sets it to 0.
ENUM(FACING, ANGLE, PATH, PLAYER, NONE)

/// When a formation shoots faster: never, after its own losses, after a time, or after losses among all enemies at
/// the players' altitude.
ENUM(EnrageType, NONE, SURVIVOR, TIME, ACTIVE)

ENUM(PuppetMotionType, MOVEMENT, MOVEMENT_HORIZONTAL, MOVEMENT_VERTICAL, TILTING, ROTATING)

} // namespace Vask
