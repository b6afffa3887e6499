#include "save/GlobalStatisticsManager.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(GlobalStatisticsManager, UpdateBaseMono)

} // namespace Vask
