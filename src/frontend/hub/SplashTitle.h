#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

/// On the splash's title and camera: they make room for the tags once the player has pressed.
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
