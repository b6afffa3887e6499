#include "hud/HUDManager.h"

#include "engine/object/Fields.h"
#include "hud/HUD_LevelProgress.h"

namespace Vask {

FIELDS(HUDManager, InitializableBehaviourBase, levelProgressHUD)

} // namespace Vask
