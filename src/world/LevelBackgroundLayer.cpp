/*
 * Declares `levelGroundUnits` as a field, the list that LevelBackgroundManager copies.
 */
#include "world/LevelBackgroundLayer.h"

#include "engine/object/Fields.h"
#include "units/GroundUnit.h"

namespace Vask {

FIELDS(LevelBackgroundLayer, Component, levelGroundUnits)

} // namespace Vask
