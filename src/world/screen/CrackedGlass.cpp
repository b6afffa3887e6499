#include "world/screen/CrackedGlass.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(CrackedGlass, Component)

} // namespace Vask
