/*
 * Defines the enums for portraits, dialogue boxes and the states of the cinematic bars.
 */
#pragma once

#include "engine/object/Enum.h"

namespace Vask {

ENUM(PortraitPosition, LEFT, RIGHT)

ENUM(DialogueBoxDirection, TOP, BOTTOM)

ENUM(PortraitExpression, DEFAULT, DEFAULT_HERO, ANGRY, ANGRY_HERO, ANIMATED)

ENUM(CinematicBarState, INACTIVE, HIDDEN, MOVING_IN, SHOWN, MOVING_OUT, COVERING)

} // namespace Vask
