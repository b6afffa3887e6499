#include "weapons/LaserBeam.h"

namespace Vask {

FIELDS(LaserBeam, Projectile)

} // namespace Vask
