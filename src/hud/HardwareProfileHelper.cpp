/*
 * Hands the component and its base to `FIELDS`, with no fields.
 */
#include "hud/HardwareProfileHelper.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(HardwareProfileHelper, Component)

} // namespace Vask
