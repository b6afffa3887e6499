/*
 * Waits until the animator is enabled and active, starts it once at a random point and then
 * switches itself off, so later ticks don't restart it.
 */
#include "motion/AnimationStartRandomizer.h"

#include "engine/animation/Animator.h"
#include "engine/base/Random.h"

namespace Vask {

FIELDS(AnimationStartRandomizer, Component, myAnimator)

void AnimationStartRandomizer::Tick() {
    if (!myAnimator) myAnimator = object->Get<engine::Animator>();
    if (!myAnimator || !myAnimator->IsEnabled() || !myAnimator->object->IsActive()) return;
    myAnimator->Play(0, engine::Random::Play().Value());
    SetEnabled(false);
}

} // namespace Vask
