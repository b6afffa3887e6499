/*
 * Declares the parents of two component types to the field system and lists no fields.
 */
#include "missions/Drop.h"

#include "engine/object/Fields.h"
#include "units/ColliderHandler.h"

namespace Vask {

FIELDS(Drop, Component)
FIELDS(DropQualityCrate, Drop)

} // namespace Vask
