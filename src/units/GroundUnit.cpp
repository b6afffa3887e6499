#include "units/GroundUnit.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(GroundUnit, engine::Component)
FIELDS(GroundUnitSpawner, engine::Component)

} // namespace Vask
