#pragma once

#include "core/types/ComponentTypes.h"

namespace engine {
class Animator;
}

namespace Vask {

/// Sets a trigger of an animator after a delay, and from then on in every frame. Clips and buttons can call SetTrigger, which
/// starts the delay.
class AnimDelayedTrigger : public Component {
public:
    Ref<engine::Animator> animator;                 // if null, the first active animator on this object or its children
    std::string triggerName = "SequenceTrigger";

    /// Starts the delay, in seconds. Only the first call counts.
    void SetTrigger(float delay);

    void OnFirstTick() override;
    void Tick() override;

private:
    bool triggerTimerActive = false;
    float delayTime = 0;
};

} // namespace Vask
