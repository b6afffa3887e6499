#include "frontend/screens/wingmen/WingmenAIScreenManager.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(WingmenAIScreenManager, CanvasManager)

} // namespace Vask
