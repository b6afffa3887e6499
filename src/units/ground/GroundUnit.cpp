#include "units/ground/GroundUnit.h"

#include "database/units/GroundUnitData.h"
#include "engine/object/Fields.h"

namespace Vask {

FIELDS(GroundUnit, VaskModularUnit)
FIELDS(GroundUnitSpawner, Component, SpawnedGroundUnitData)

void GroundUnitSpawner::Init() {
    if (!logicalGroundUnit) logicalGroundUnit = SceneObject::Make("GroundUnit", object)->Add<GroundUnit>();
}

} // namespace Vask
