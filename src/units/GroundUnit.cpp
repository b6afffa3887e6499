/*
 * Registers the ground unit and its spawner as plain components.
 */
#include "units/GroundUnit.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(GroundUnit, Component)
FIELDS(GroundUnitSpawner, Component)

} // namespace Vask
