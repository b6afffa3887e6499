#pragma once

#include "engine/object/Enum.h"

namespace Vask {

/// Where a flying unit points its nose: at a set angle, along its path, or at a player. With NONE, motions leave its angle as it
/// is, and Event_Move sets it to 0.
ENUM(FACING, ANGLE, PATH, PLAYER, NONE)

/// When a formation shoots faster: never, after its own losses, after a time, or after losses among all enemies.
ENUM(EnrageType, NONE, SURVIVOR, TIME, ACTIVE)

ENUM(PuppetMotionType, MOVEMENT, MOVEMENT_HORIZONTAL, MOVEMENT_VERTICAL, TILTING, ROTATING)

} // namespace Vask
