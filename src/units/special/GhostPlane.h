#pragma once

#include "units/aircraft/Aircraft.h"

namespace Vask {

class EffectPoolItem;
class Shepherd;

/// A ghost. When it is shot down, its soul heals the Shepherd, an enemy who calls such ghosts. Its touch gives the ghost debuff
/// if its template sets the collider handler's elementalType to GHOST.
class GhostPlane : public Aircraft {
public:
    void PoolingSetup(const std::string& recordID) override;
    /// Releases the ghost's soul, which lingers for a second, flies to the shepherd and heals it.
    void GiveMeYourSoul(Shepherd& souleater);

private:
    static constexpr float SOUL_ACCELERATION = 10;      // units a second, each second

    static Routine SendSoul(Ref<EffectPoolItem> freedSoul, Ref<Shepherd> souleater, const VaskTimeInformation* clock);
};

} // namespace Vask
