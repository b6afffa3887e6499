/*
 * Names the ways a weapon turns, its special uses, and how the next shooting pattern is chosen.
 */
#pragma once

#include "engine/object/Enum.h"

namespace Vask {

ENUM(WeaponRotationType,
     Fixed, Tracking, PingPong, Continuous, TrackingGroundUnit, TrackingGroundAndPingPong, ContinuousGlobal,
     PingPongGlobal)

ENUM(SpecialWeaponUse, NONE, MISSION_STEALTH, UNROTATED_FLAMETHROWER)

ENUM(NextShootingPatternType, NEXT, RANDOM, REPEAT)

} // namespace Vask
