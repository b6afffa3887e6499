#include "engine/draw/Layers.h"

namespace Vask {

/// What cameras tell apart.
static const engine::LayerNames layers({{"UI", 5}, {"Gameplay", 8}, {"Background", 9}, {"MenuAircraft", 19}});

} // namespace Vask
