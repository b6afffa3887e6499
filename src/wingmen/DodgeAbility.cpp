#include "wingmen/DodgeAbility.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(DodgeAbility, UpdateBaseMono)

} // namespace Vask
