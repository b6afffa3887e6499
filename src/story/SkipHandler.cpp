#include "story/SkipHandler.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(SkipHandler, UpdateBaseMono)

} // namespace Vask
