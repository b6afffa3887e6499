#pragma once

#include "engine/object/Enum.h"

namespace Vask {

ENUM(ALTITUDE_ENUM, HIGH, MIDDLE, LOW)

ENUM(HorizontalPosition, LEFT, CENTER, RIGHT)

ENUM(SHAKE_STRENGTH, WEAK, MEDIUM, STRONG)

ENUM(VignetteType, BLOODFRAME, FIREFRAME, AIRPLANESFRAME, SPECIALFXFRAME)

ENUM(SortingLayers, ALTITUDE_TOP, ALTITUDE_MIDDLE, ALTITUDE_LOW, MAP, BATTLEAREA_TOP)

/// Where an object is drawn among those of the same altitude.
ENUM(RelativeSorting, TOP, MIDDLE, BOTTOM)

/// Where an object is drawn, compared with another one. STAY: no change.
ENUM(RelativeHeight, OVER, SAME, UNDER, STAY)

ENUM(BackgroundObjectsType, GROUND_UNIT, MISSION_OBJECT)

/// What a level event does with the ground units or mission objects of the map. DISABLED: takes all of them out of play.
/// SELECTED: chooses a number of those ahead of the camera; each appears when the camera reaches it. SELECTEDSPECIFIC: the same,
/// but of the ground units only those with given IDs can be chosen. SPECIFIC: activates ground units with given IDs at once,
/// wherever they are. SHOOTING: lets ground units shoot, or stops them.
ENUM(SpawnState, DISABLED, SELECTED, SHOOTING, SPECIFIC, SELECTEDSPECIFIC)

ENUM(SpecialInterestType,
     NONE, FOCUS, MISSION, TRIGGER_SWAP, TRIGGER_FX, TRIGGER_NEW_FX, TRIGGER_ANIM, TRIGGER_TOGGLE, TRIGGER_VISIBILITY,
     STOP_FX)

ENUM(WeatherType, RAIN, SNOW, THUNDER, STORM, FOG, ALL)

} // namespace Vask
