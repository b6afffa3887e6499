#include "missions/mapobjects/InteractiveMapObject.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(InteractiveMapObject, Component)

} // namespace Vask
