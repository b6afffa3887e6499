#pragma once

#include "engine/object/Enum.h"

namespace Vask {

ENUM(PortraitPosition, LEFT, RIGHT)

ENUM(DialogueBoxDirection, TOP, BOTTOM)

ENUM(PortraitExpression, DEFAULT, DEFAULT_HERO, ANGRY, ANGRY_HERO, ANIMATED)

/// ACTIVE: a skip has begun, but time still runs as usual. WAITING_FOR_END: time runs fast until the skipped part is over.
ENUM(SkippingState, OFF, ACTIVE, WAITING_FOR_END)

ENUM(CinematicBarState, INACTIVE, HIDDEN, MOVING_IN, SHOWN, MOVING_OUT, COVERING)

} // namespace Vask
