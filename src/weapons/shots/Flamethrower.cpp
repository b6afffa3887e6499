#include "weapons/shots/Flamethrower.h"

namespace Vask {

FIELDS(Flamethrower, Projectile)

} // namespace Vask
