#include "hud/player/WingmanRespawnDisplay.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(WingmanRespawnDisplay, Component)

} // namespace Vask
