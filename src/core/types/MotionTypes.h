#pragma once

#include "engine/object/Enum.h"

namespace Vask {

/// Where a flying unit points its nose.
ENUM(FACING, ANGLE, PATH, PLAYER, NONE)

/// When a formation gets angry.
ENUM(EnrageType, NONE, SURVIVOR, TIME, ACTIVE)

ENUM(PuppetMotionType, MOVEMENT, MOVEMENT_HORIZONTAL, MOVEMENT_VERTICAL, TILTING, ROTATING)

} // namespace Vask
