#include "weapons/Flamethrower.h"

namespace Vask {

FIELDS(Flamethrower, Projectile)

} // namespace Vask
