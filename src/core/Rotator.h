#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

/// Turns its object for ever.
class Rotator : public Component {
public:
    float rotationSpeed = 360;      // degrees a second
    bool clockwise = true;          // true: towards larger angles, which is counterclockwise on the screen
    bool randomStart = false;
    bool useVaskTime = true;        // true: turns by the gameplay's clock; false: by the engine's

    void OnFirstTick() override;
    void Tick() override;
};

/// Turns to show that the game is loading, even while the game's clocks stand still.
class LoadingSpinner : public Component {
public:
    float m_speed = 0.1f;           // degrees a frame

    void Tick() override;
};

} // namespace Vask
