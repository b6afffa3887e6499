/*
 * Drives set-up routines by hand through a RoutineRunner, so that the caller, not the routine's
 * own waits, sets the pace.
 */
#include "core/update/InitializableBehaviour.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(InitializableBehaviourBase, Component)

void InitializableBehaviourBase::RunSync(Routine routine) { engine::RoutineRunner(std::move(routine)).RunToEnd(); }

Routine InitializableBehaviourBase::RunAsync(Routine routine) {
    engine::RoutineRunner runner(std::move(routine));
    while (runner.Step()) co_await NextFrame();
}

} // namespace Vask
