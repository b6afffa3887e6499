#include "weapons/shots/LaserBeam.h"

namespace Vask {

FIELDS(LaserBeam, Projectile)

} // namespace Vask
