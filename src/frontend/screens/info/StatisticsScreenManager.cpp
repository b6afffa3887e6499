#include "frontend/screens/info/StatisticsScreenManager.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(StatisticsScreenManager, CanvasManager)

} // namespace Vask
