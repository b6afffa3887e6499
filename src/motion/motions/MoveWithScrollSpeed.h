#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

struct ALTITUDE;

/// Moves its object down with the map, at the speed of things at the players' altitude.
class MoveWithScrollSpeed : public Component {
public:
    bool disabled = false;
    float minSpeed = 0;                 // units a second
    float parallaxMod = 1;

    void SetParallaxMod(ALTITUDE* altitude);

    void OnFirstTick() override;
    void Tick() override;
};

} // namespace Vask
