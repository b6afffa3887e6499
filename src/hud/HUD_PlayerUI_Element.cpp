/*
 * Lists the two time bars as the component's fields in `FIELDS`.
 */
#include "hud/HUD_PlayerUI_Element.h"

#include "hud/HUD_BarHandler.h"

namespace Vask {

FIELDS(HUD_PlayerUI_Element, Component, weaponTimeBar, turretTimeBar)

} // namespace Vask
