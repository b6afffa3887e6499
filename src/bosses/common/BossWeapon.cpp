#include "bosses/common/BossWeapon.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(BossWeapon, VaskModularUnit)

} // namespace Vask
