#include "world/weather/CloudManager.h"

#include "database/levels/LevelData.h"
#include "engine/object/Fields.h"

namespace Vask {

FIELDS(CloudManager, InitializableBehaviourBase)

Routine CloudManager::InitializeInternalAsync(Ref<LevelData>) { co_return; }

} // namespace Vask
