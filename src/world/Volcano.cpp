#include "world/Volcano.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(Volcano, Component)

} // namespace Vask
