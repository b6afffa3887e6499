/*
 * Poses the Animator's clip by hand in each tick.
 */
#include "flow/loading/ClipInPause.h"

#include "core/time/Waits.h"
#include "engine/animation/Animator.h"
#include "engine/object/Fields.h"

namespace Vask {

FIELDS(ClipInPause, Component)

void ClipInPause::Tick() {
    auto* animator = object->Get<engine::Animator>();
    // With a length of 0, fmod would return NaN, and time would stay NaN from then on.
    if (!animator || !(animator->CurrentLength() > 0)) return;
    time = std::fmod(time + MenuDeltaTime(), animator->CurrentLength());
    animator->StopPlayback();
    animator->ShowPoseAt(time);
}

} // namespace Vask
