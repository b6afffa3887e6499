#include "core/KeepRelativePosition.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(KeepRelativePosition, engine::Component, reference, relativeWorldPosition)

} // namespace Vask
