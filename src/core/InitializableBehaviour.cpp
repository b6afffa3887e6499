/*
 * RunSync finishes a routine within the call, while RunAsync takes one step of it a frame and so
 * spreads the work.
 */
#include "core/InitializableBehaviour.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(InitializableBehaviourBase, engine::Component)

void InitializableBehaviourBase::RunSync(engine::Routine routine) { engine::RoutineRunner(std::move(routine)).RunToEnd(); }

engine::Routine InitializableBehaviourBase::RunAsync(engine::Routine routine) {
    engine::RoutineRunner runner(std::move(routine));
    while (runner.Step()) co_await engine::NextFrame();
}

} // namespace Vask
