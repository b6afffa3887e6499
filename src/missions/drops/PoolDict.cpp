#include "missions/drops/PoolDict.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(PoolDict, UpdateBaseMono)

} // namespace Vask
