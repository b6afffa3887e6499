/*
 * Names bossDifficulty in the field list that Boss builds on VaskModularUnit.
 */
#include "bosses/Boss.h"

#include "units/WeakSpot.h"

namespace Vask {

FIELDS(Boss, VaskModularUnit, bossDifficulty)

} // namespace Vask
