#include "missions/drops/DropPool.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(DropPool, UpdateBaseMono)

} // namespace Vask
