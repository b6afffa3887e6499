#include "hud/labels/GameplayInfoHandler.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(GameplayInfoHandler, UpdateBaseMono)

} // namespace Vask
