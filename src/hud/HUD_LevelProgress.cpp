/*
 * Names the component and its base in `FIELDS`, without any fields.
 */
#include "hud/HUD_LevelProgress.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(HUD_LevelProgress, Component)

} // namespace Vask
