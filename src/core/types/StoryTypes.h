#pragma once

#include "engine/object/Enum.h"

namespace Vask {

ENUM(PortraitPosition, LEFT, RIGHT)

ENUM(DialogueBoxDirection, TOP, BOTTOM)

ENUM(PortraitExpression, DEFAULT, DEFAULT_HERO, ANGRY, ANGRY_HERO, ANIMATED)

/// The stages of a skip: it begins, then time runs fast until all that is skipped is over.
ENUM(SkippingState, OFF, ACTIVE, WAITING_FOR_END)

ENUM(CinematicBarState, INACTIVE, HIDDEN, MOVING_IN, SHOWN, MOVING_OUT, COVERING)

} // namespace Vask
