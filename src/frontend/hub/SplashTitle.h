#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

/// Moves the splash's title and camera aside for the tags, after the first press.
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
