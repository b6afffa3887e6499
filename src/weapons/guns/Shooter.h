#pragma once

#include "units/VaskModularUnit.h"

namespace Vask {

/// A gun that fires for another unit, its root unit.
class Shooter : public VaskModularUnit, public IHasWeaponHandler {};

} // namespace Vask
