#pragma once

#include "units/VaskModularUnit.h"

namespace Vask {

class Boss;

/// A gun that a boss carries.
class BossWeapon : public VaskModularUnit, public IHasWeaponHandler {
public:
    int hashID = 0;                         // of its record, for the statistics
    Ref<Boss> boss;
};

} // namespace Vask
