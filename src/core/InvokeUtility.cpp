/*
 * Starts a routine that waits for game seconds, real seconds or the next frame, and then calls the
 * action.
 */
#include "core/InvokeUtility.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(InvokeUtility, UpdateBaseMono)

void InvokeUtility::Invoke(float seconds, Action action, bool timeScaleIndependent) {
    Start(CallAfter(timeScaleIndependent ? engine::RealSeconds(seconds) : engine::Seconds(seconds), action));
}

void InvokeUtility::InvokeOneFrame(Action action) { Start(CallAfter(engine::NextFrame(), action)); }

// Takes the action by value, because the routine is still waiting after Invoke has returned.
engine::Routine InvokeUtility::CallAfter(engine::Wait wait, Action action) {
    co_await wait;
    action();
}

} // namespace Vask
