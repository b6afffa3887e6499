#pragma once

#include "engine/object/Routine.h"

#include <memory>
#include <utility>

namespace Vask {

/// Work over several frames. Whoever asked for it waits, and then reads the result:
///
///     std::shared_ptr<AsyncOp<bool>> start = StoreManager::Instance().InitAsync();
///     co_await start->Coroutine();
///     if (start->Result) …
class AsyncOpBase : public std::enable_shared_from_this<AsyncOpBase> {
public:
    virtual ~AsyncOpBase() = default;

    bool IsDone() const { return isDone; }
    /// Does what is to be done unless somebody else is at it, and ends when it is done.
    engine::Routine Coroutine();

    /// What the first caller of Coroutine runs. It may use this operation, which outlives it. Without work the operation
    /// is finished by somebody else.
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
