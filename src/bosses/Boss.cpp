#include "bosses/Boss.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(Boss, UpdateBaseMono)

} // namespace Vask
