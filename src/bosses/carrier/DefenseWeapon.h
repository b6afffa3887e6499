#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

class BossWeapon;
class Switcher;
class WeakSpot;

/// A turret of the carrier. It is shot off, and mended as long as the carrier's lifts run.
class DefenseWeapon : public Component {
public:
    Ref<Switcher> respawnFx;            // shows the turret mended. The first switcher on or below the weak spot shows its wreck

    void Setup(WeakSpot* turret, BossWeapon* gun);
    void Silence(int);
    /// Mends the turret. If it still stands, it gets its full health back.
    void RespawnSignal();

private:
    Ref<WeakSpot> weakSpot;
    Ref<BossWeapon> weapon;
};

} // namespace Vask
