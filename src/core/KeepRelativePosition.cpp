/*
 * Lists the followed object and the offset as the component's fields.
 */
#include "core/KeepRelativePosition.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(KeepRelativePosition, Component, reference, relativeWorldPosition)

} // namespace Vask
