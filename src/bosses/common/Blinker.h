#pragma once

#include "core/types/ComponentTypes.h"

namespace engine {
class SpriteRenderer;
}

namespace Vask {

/// Lets a sprite fade in and out.
class Blinker : public Component {
public:
    float frequency = 1;                        // pulses a second
    Ref<engine::SpriteRenderer> toBlink;

    void Tick() override;

private:
    float timer = 0;
};

} // namespace Vask
