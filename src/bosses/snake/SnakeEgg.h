#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/object/Event.h"

namespace Vask {

/// An egg of the snake. So far it only tells what its clips have come to.
class SnakeEgg : public Component {
public:
    engine::Event<> onHatch;

    void AnimTriggerHatch() { onHatch(); }
    void StopEggAnimation();
};

} // namespace Vask
