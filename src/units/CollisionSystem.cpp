/*
 * Registers CollisionSystem with the object system, listing no fields.
 */
#include "units/CollisionSystem.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(CollisionSystem, UpdateBaseMono)

} // namespace Vask
