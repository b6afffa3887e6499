/*
 * Passes the component and its base to `FIELDS`, naming no fields.
 */
#include "hud/HUDPlayerLifeHandler.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(HUDPlayerLifeHandler, Component)

} // namespace Vask
