#include "level/LevelExecutionManager.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(LevelExecutionManager, InitializableBehaviourBase)

void LevelExecutionManager::StopExecution() { StopAll(); }

Routine LevelExecutionManager::InitializeInternalAsync() { co_return; }

} // namespace Vask
