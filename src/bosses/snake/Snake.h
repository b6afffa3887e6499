#pragma once

#include "engine/object/Event.h"
#include "units/VaskModularUnit.h"

namespace Vask {

/// The body of the snake.
class Snake : public VaskModularUnit {
public:
    engine::Event<> onMeteorEaten;

    void SignalSnakeMeteroitCollision() { onMeteorEaten(); }
};

} // namespace Vask
