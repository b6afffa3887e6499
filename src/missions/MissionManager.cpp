#include "missions/MissionManager.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(MissionManager, InitializableBehaviourBase)

} // namespace Vask
