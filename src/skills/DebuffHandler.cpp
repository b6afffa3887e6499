#include "skills/DebuffHandler.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(DebuffHandler, UpdateBaseMono)

} // namespace Vask
