#include "frontend/screens/cloud/CloudSaveScreenManager.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(CloudSaveScreenManager, CanvasManager)

} // namespace Vask
