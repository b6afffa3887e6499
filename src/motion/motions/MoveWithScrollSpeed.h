#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

struct ALTITUDE;

/// Takes its object down with the map, as fast as things at the players' altitude go.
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
