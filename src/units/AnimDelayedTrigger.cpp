/*
 * Counts a delay down on the gameplay clock, then sets the animator's trigger.
 */
#include "units/AnimDelayedTrigger.h"

#include "core/time/VaskTime.h"
#include "engine/animation/Animator.h"

namespace Vask {

FIELDS(AnimDelayedTrigger, Component, animator, triggerName)
METHODS(AnimDelayedTrigger, SetTrigger)

void AnimDelayedTrigger::OnFirstTick() {
    if (!animator) animator = object->GetInChildren<engine::Animator>(engine::ActiveOnly);
}

void AnimDelayedTrigger::SetTrigger(float delay) {
    // The order matters: without an animator the exchange is not reached, so a failed call does
    // not use up the only start.
    if (!animator || std::exchange(triggerTimerActive, true)) return;
    delayTime = delay;
}

void AnimDelayedTrigger::Tick() {
    // A delay of 0.05 with frames of 0.02 runs out in the third tick, at -0.01.
    if (!triggerTimerActive || (delayTime -= VaskTime::gameplayAndFX.deltaTime) > 0) return;
    if (animator) animator->SetTrigger(triggerName);
}

} // namespace Vask
