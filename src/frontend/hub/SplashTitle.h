#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

/// Moves its object aside for the tags, after the first press. The splash's title has one, and so has its camera.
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
