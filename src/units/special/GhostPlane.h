#pragma once

#include "units/aircraft/Aircraft.h"

namespace Vask {

class EffectPoolItem;
class Shepherd;

/// Its touch curses, where its template gives the collider handler the element GHOST. Shot down, it feeds a shepherd.
class GhostPlane : public Aircraft {
public:
    void PoolingSetup(const std::string& recordID) override;
    /// The soul lingers for a second, flies to the shepherd and heals it.
    void GiveMeYourSoul(Shepherd& souleater);

private:
    static constexpr float SOUL_ACCELERATION = 10;      // units a second, each second

    static Routine SendSoul(Ref<EffectPoolItem> freedSoul, Ref<Shepherd> souleater, const VaskTimeInformation* clock);
};

} // namespace Vask
