#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

/// Moves its object aside after the first press, to make room for the menu's tags. The game's title has this component, and so
/// has the camera that shows the sea behind the title.
class SplashTitle : public Component {
public:
    Vec3 asidePosition;
    float seconds = 0.7f;

    void Tick() override;
    void LateTick() override;

private:
    float part = 0;
};

} // namespace Vask
