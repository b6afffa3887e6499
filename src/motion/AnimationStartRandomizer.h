#pragma once

#include "core/types/ComponentTypes.h"

namespace engine {
class Animator;
}

namespace Vask {

/// Starts an animation at a random point, so that copies of one thing do not move in step.
class AnimationStartRandomizer : public Component {
public:
    Ref<engine::Animator> myAnimator;       // found on the same object if not set

    void Tick() override;
};

} // namespace Vask
