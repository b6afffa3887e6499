#include "content/AsyncOp.h"

namespace Vask {

engine::Routine AsyncOpBase::Coroutine() { return Run(shared_from_this()); }

engine::Routine AsyncOpBase::Run(std::shared_ptr<AsyncOpBase> operation) {
    // However the work ends, even by an exception, the other callers must not wait any longer.
    struct Ending {
        AsyncOpBase& operation;
        ~Ending() { operation.isDone = true; }
    };
    if (engine::Routine work = std::move(operation->work)) {
        Ending ending{*operation};
        co_await std::move(work);
    }
    while (!operation->isDone) co_await engine::NextFrame();
}

} // namespace Vask
