#pragma once

#include "units/VaskModularUnit.h"

namespace Vask {

/// Hovers on the spot.
class Spirograph : public VaskModularUnit, public IHasMotion {
public:
    void OnFirstTick() override;
};

/// Goes to and fro along its own right.
class BackAndForth : public Component {
public:
    float extent = 0.2f;            // units
    float speed = 1;                // units a second

    void OnFirstTick() override;
    void Tick() override;

private:
    Vec2 localStartingPosition;
    bool back = false;
};

} // namespace Vask
