/*
 * Registers WeaponHandler under VaskModularUnitModule, without fields of its own.
 */
#include "weapons/WeaponHandler.h"

#include "database/UpgradeData.h"

namespace Vask {

FIELDS(WeaponHandler, VaskModularUnitModule)

} // namespace Vask
