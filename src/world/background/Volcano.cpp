#include "world/background/Volcano.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(Volcano, Component)

} // namespace Vask
