#include "frontend/screens/info/CreditsCanvasManager.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(CreditsCanvasManager, CanvasManager)

} // namespace Vask
