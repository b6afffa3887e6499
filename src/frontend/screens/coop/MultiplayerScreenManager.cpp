#include "frontend/screens/coop/MultiplayerScreenManager.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(MultiplayerScreenManager, CanvasManager)

} // namespace Vask
