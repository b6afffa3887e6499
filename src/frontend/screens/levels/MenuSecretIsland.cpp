#include "frontend/screens/levels/MenuSecretIsland.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(MenuSecretIsland, Component)

} // namespace Vask
