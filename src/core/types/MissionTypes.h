/*
 * Names the kinds, states and icons of missions, the two roles in an air race, and the kinds of
 * drops and power-ups, with the quality levels of drops.
 */
#pragma once

#include "engine/object/Enum.h"

namespace Vask {

ENUM(MissionType, AceFight, AirRace, AirRefuel, PickUp, Defense, Destruction, Drop, Stealth, Survival, War, TakeOver)

ENUM(MissionState, Inactive, Active, Failed, Succeeded)

ENUM(MissionIcon, DEFAULT, CRATE, BOMB, FUEL, RESCUE, DEFEND, QUESTION_MARK, TAKEOVER)

/// In an air race.
ENUM(PlayerRole, Chaser, Evader)

ENUM(DropType, NONE, MEDAL, BIG_MEDAL, QUALITY_CRATE, AIRCRAFT_BLUEPRINT, UPGRADE_COIN, DIFFICULTY, MAX, SKILL_UNLOCK)

ENUM(DropQuality, COMMON, GREEN, BLUE, PURPLE)

ENUM(PowerupType, WEAPON, TURRET, WINGMAN)

} // namespace Vask
