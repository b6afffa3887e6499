#include "world/background/BackgroundObjectsManager.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(BackgroundObjectsManager, Component)

} // namespace Vask
