#pragma once

#include "engine/object/Enum.h"

namespace Vask {

/// Where a flying unit points its nose.
ENUM(FACING, ANGLE, PATH, PLAYER, NONE)

/// When a formation shoots faster: never, after its own losses, after a time, or after losses among all enemies.
ENUM(EnrageType, NONE, SURVIVOR, TIME, ACTIVE)

ENUM(PuppetMotionType, MOVEMENT, MOVEMENT_HORIZONTAL, MOVEMENT_VERTICAL, TILTING, ROTATING)

} // namespace Vask
