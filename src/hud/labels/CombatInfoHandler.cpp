#include "hud/labels/CombatInfoHandler.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(CombatInfoHandler, Component)

} // namespace Vask
