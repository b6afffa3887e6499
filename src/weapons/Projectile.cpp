#include "weapons/Projectile.h"

namespace Vask {

FIELDS(Projectile, VaskModularUnit)

} // namespace Vask
