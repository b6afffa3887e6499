#include "bosses/common/Boss.h"

#include "units/health/WeakSpot.h"

namespace Vask {

FIELDS(Boss, VaskModularUnit, bossDifficulty)

} // namespace Vask
