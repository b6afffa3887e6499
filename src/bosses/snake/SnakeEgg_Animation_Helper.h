#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

class SnakeEgg;

/// Passes the events of an egg's animation clips on to the egg. Must be on the same object as the clips' animator.
class SnakeEgg_Animation_Helper : public Component {
public:
    Ref<SnakeEgg> snakeEgg;

    void AnimTriggerHatch();
    void AnimTriggerDespawn();
};

} // namespace Vask
