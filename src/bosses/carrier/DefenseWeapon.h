#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

class BossWeapon;
class Switcher;
class WeakSpot;

/// A turret of the carrier. The carrier repairs it again and again, until the squad has destroyed enough lifts.
class DefenseWeapon : public Component {
public:
    Ref<Switcher> respawnFx;            // plays when the turret is repaired after it was destroyed

    void Setup(WeakSpot* turret, BossWeapon* gun);
    void Silence(int);
    /// Repairs the turret, even if it is only damaged.
    void RespawnSignal();

private:
    Ref<WeakSpot> weakSpot;
    Ref<BossWeapon> weapon;
};

} // namespace Vask
