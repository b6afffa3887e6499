#include "world/layers/OutlineChanger.h"

#include "engine/object/Fields.h"
#include "wingmen/Wingman.h"

namespace Vask {

FIELDS(OutlineChanger, Component)

void OutlineChanger::SetupOutlineSprites(Wingman* wingman) { myWingman = wingman; }

} // namespace Vask
