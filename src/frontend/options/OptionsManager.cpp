#include "frontend/options/OptionsManager.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(OptionsManager, CanvasManager)

} // namespace Vask
