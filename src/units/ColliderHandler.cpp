/*
 * Registers ColliderHandler with the object system; its switches are inline.
 */
#include "units/ColliderHandler.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(ColliderHandler, UpdateBaseMono)

} // namespace Vask
