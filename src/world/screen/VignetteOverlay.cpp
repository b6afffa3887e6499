#include "world/screen/VignetteOverlay.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(VignetteOverlay, Component)

} // namespace Vask
