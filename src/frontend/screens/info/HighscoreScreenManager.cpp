#include "frontend/screens/info/HighscoreScreenManager.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(HighscoreScreenManager, CanvasManager)

} // namespace Vask
