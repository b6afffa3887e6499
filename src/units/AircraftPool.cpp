#include "units/AircraftPool.h"

#include "database/LevelData.h"
#include "engine/object/Fields.h"

namespace Vask {

FIELDS(AircraftPool, UpdateBaseMono)

Routine AircraftPool::InitializeAsync(Ref<LevelData>) { co_return; }

} // namespace Vask
