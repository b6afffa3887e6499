#include "frontend/screens/info/InstructionsScreenManager.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(InstructionsScreenManager, CanvasManager)

} // namespace Vask
