#include "wingmen/Wingman.h"

#include "engine/object/Fields.h"
#include "wingmen/DodgeAbility.h"
#include "wingmen/Hindrance.h"

namespace Vask {

FIELDS(Wingman, Aircraft)

} // namespace Vask
