/*
 * Starts one routine per call, which waits once and then runs the action, so pending calls don't
 * hold each other up.
 */
#include "core/time/InvokeUtility.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(InvokeUtility, UpdateBaseMono)

void InvokeUtility::Invoke(float seconds, Action action, bool timeScaleIndependent) {
    Start(CallAfter(timeScaleIndependent ? RealSeconds(seconds) : Seconds(seconds), action));
}

void InvokeUtility::InvokeOneFrame(Action action) { Start(CallAfter(NextFrame(), action)); }

Routine InvokeUtility::CallAfter(engine::Wait wait, Action action) {
    co_await wait;
    action();
}

} // namespace Vask
