#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

/// Passes the events of the mouth's animation clips on to the snake that is being fought. Must be on the same object as
/// the mouth's animator.
class SnakeAnimationHelper : public Component {
public:
    void ReadyToSwallowAgain();
    void PlayMoutClosingSFX();
};

} // namespace Vask
