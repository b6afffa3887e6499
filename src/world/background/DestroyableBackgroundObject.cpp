#include "world/background/DestroyableBackgroundObject.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(DestroyableBackgroundObject, Component)

} // namespace Vask
