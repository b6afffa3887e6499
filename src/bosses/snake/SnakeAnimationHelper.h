#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

/// Stands beside the animator of the mouth, and passes the events of its clips on to the snake that is being fought.
class SnakeAnimationHelper : public Component {
public:
    void ReadyToSwallowAgain();
    void PlayMoutClosingSFX();
};

} // namespace Vask
