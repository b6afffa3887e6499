/*
 * Gives EventManager an initialization that ends at once, whatever the level.
 */
#include "level/EventManager.h"

#include "database/LevelData.h"
#include "engine/object/Fields.h"

namespace Vask {

FIELDS(EventManager, InitializableBehaviourBase)

Routine EventManager::InitializeInternalAsync(Ref<LevelData>) { co_return; }

} // namespace Vask
