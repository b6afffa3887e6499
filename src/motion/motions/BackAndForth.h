#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

/// Moves its object to and fro, to the object's own right and left.
class BackAndForth : public Component {
public:
    float extent = 0.2f;                // units to each side
    float speed = 1;                    // units a second

    void OnFirstTick() override;
    void Tick() override;

private:
    Vec2 localStartingPosition;
    bool back = false;
};

} // namespace Vask
