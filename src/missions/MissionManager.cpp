#include "missions/MissionManager.h"

#include "engine/object/Fields.h"
#include "missions/Mission.h"

namespace Vask {

FIELDS(MissionManager, InitializableBehaviourBase)

} // namespace Vask
