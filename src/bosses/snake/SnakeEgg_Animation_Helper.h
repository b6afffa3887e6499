#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

class SnakeEgg;

/// Stands beside an animator below an egg, and passes the events of its clips on to the egg.
class SnakeEgg_Animation_Helper : public Component {
public:
    Ref<SnakeEgg> snakeEgg;

    void AnimTriggerHatch();
    void AnimTriggerDespawn();
};

} // namespace Vask
