#pragma once

#include "engine/object/Routine.h"

#include <memory>
#include <utility>

namespace Vask {

/// Work that takes several frames. The caller waits for it, and then reads the result:
///
///     std::shared_ptr<AsyncOp<bool>> start = StoreManager::Instance().InitAsync();
///     co_await start->Coroutine();
///     if (start->Result) …
class AsyncOpBase : public std::enable_shared_from_this<AsyncOpBase> {
public:
    virtual ~AsyncOpBase() = default;

    bool IsDone() const { return isDone; }
    /// Runs the work, or waits for it if another caller runs it already.
    engine::Routine Coroutine();

    /// Sets the work that the first call of Coroutine runs. The work may use this operation, which outlives it. An
    /// operation without work is done once somebody calls Finish.
    void SetWork(engine::Routine newWork) { work = std::move(newWork); }

protected:
    bool isDone = false;

private:
    static engine::Routine Run(std::shared_ptr<AsyncOpBase> operation);

    engine::Routine work;
};

template<class T>
class AsyncOp : public AsyncOpBase {
public:
    T Result{};

    void Finish(T result) {
        Result = std::move(result);
        isDone = true;
    }
};

} // namespace Vask
