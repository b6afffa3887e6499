#include "units/ground/GroundUnit.h"

#include "database/units/GroundUnitData.h"
#include "engine/object/Fields.h"

namespace Vask {

FIELDS(GroundUnit, VaskModularUnit)
FIELDS(GroundUnitSpawnerConfiguration, void, unitData, specificID, movementTargetPosition)
FIELDS(GroundUnitSpawner, Component, SpawnedGroundUnitData, spawnerConfiguration)

void GroundUnitSpawner::InitializeSpawner(const GroundUnitSpawnerConfiguration& config) {
    spawnerConfiguration = config;
    SpawnedGroundUnitData = config.unitData;
    SceneObject::Make("GroundUnitContainer", object);
}

void GroundUnitSpawner::Init() {
    if (!logicalGroundUnit) logicalGroundUnit = SceneObject::Make("GroundUnit", object)->Add<GroundUnit>();
}

} // namespace Vask
