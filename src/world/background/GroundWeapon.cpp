#include "world/background/GroundWeapon.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(GroundWeapon, Component)

} // namespace Vask
