#include "frontend/screens/info/AchievementScreenManager.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(AchievementScreenManager, CanvasManager)

} // namespace Vask
