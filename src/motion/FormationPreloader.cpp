#include "motion/FormationPreloader.h"

#include "database/LevelData.h"
#include "engine/object/Fields.h"

namespace Vask {

FIELDS(FormationPreloader, UpdateBaseMono)

Routine FormationPreloader::InitializeAsync(Ref<LevelData>) { co_return; }

} // namespace Vask
