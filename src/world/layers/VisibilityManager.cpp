#include "world/layers/VisibilityManager.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(VisibilityManager, UpdateBaseMono)

} // namespace Vask
