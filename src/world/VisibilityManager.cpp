#include "world/VisibilityManager.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(VisibilityManager, UpdateBaseMono)

} // namespace Vask
