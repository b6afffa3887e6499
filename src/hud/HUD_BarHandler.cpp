#include "hud/HUD_BarHandler.h"

namespace Vask {

FIELDS(HUD_BarHandler, Component)

} // namespace Vask
