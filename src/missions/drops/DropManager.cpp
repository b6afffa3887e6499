#include "missions/drops/DropManager.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(DropManager, InitializableBehaviourBase)

} // namespace Vask
