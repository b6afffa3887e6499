#pragma once

#include "weapons/shots/Projectile.h"

namespace Vask {

/// A stream of fire. It hangs below its weapon.
class Flamethrower : public Projectile {
public:
    void InstantRemoval() { ReturnToPool(); }
};

} // namespace Vask
