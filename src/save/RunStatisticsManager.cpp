#include "save/RunStatisticsManager.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(RunStatisticsManager, InitializableBehaviourBase)

} // namespace Vask
