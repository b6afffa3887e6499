/*
 * Finishes its initialisation at once, without reading the level data it is given.
 */
#include "world/CloudManager.h"

#include "database/LevelData.h"
#include "engine/object/Fields.h"

namespace Vask {

FIELDS(CloudManager, InitializableBehaviourBase)

Routine CloudManager::InitializeInternalAsync(Ref<LevelData>) { co_return; }

} // namespace Vask
