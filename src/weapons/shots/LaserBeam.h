#pragma once

#include "weapons/shots/Projectile.h"

namespace Vask {

/// A beam. It hangs below its weapon.
class LaserBeam : public Projectile {
public:
    void InstantRemoval() { ReturnToPool(); }
    /// Goes off and on again, so many times.
    void Flicker(int /*count*/, float /*duration*/) {}
};

} // namespace Vask
