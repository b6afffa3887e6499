#include "skills/pilot/PilotSystem.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(PilotSystem, UpdateBaseMono)

} // namespace Vask
