#include "missions/drops/Drop.h"

#include "engine/object/Fields.h"
#include "units/contacts/ColliderHandler.h"

namespace Vask {

FIELDS(Drop, Component)
FIELDS(DropQualityCrate, Drop)

} // namespace Vask
