#pragma once

#include "engine/object/Ref.h"

#include <coroutine>
#include <exception>
#include <memory>
#include <type_traits>
#include <utility>

namespace engine {

class AsyncOp;
class Component;
class RunningRoutine;

/// What a routine waits for. Holds only numbers, pointers and a Ref, because GCC 12 destroys anything else twice if it is made
/// inside a co_await expression.
struct Wait {
    enum Kind : std::uint8_t { Nothing, Frame, Scaled, Real, FrameEnd, Condition, Started, Async };

    Kind kind = Nothing;
    double seconds = 0;
    bool (*holds)(void* condition) = nullptr;
    alignas(double) char condition[48] = {};        // the lambda that was given to Until
    Ref<RunningRoutine> routine = {};
};

inline Wait NextFrame() { return {.kind = Wait::Frame}; }
inline Wait EndOfFrame() { return {.kind = Wait::FrameEnd}; }
/// Waits in game time, which stands still while the time scale is 0.
inline Wait Seconds(double seconds) { return {.kind = Wait::Scaled, .seconds = seconds}; }
inline Wait RealSeconds(double seconds) { return {.kind = Wait::Real, .seconds = seconds}; }

/// Waits until the condition is true: it is checked in every later frame, and may capture pointers, numbers and Refs.
template<class Condition>
Wait Until(Condition condition) {
    static_assert(std::is_trivially_copyable_v<Condition> && std::is_trivially_destructible_v<Condition>,
                  "capture only pointers, numbers and Refs");
    static_assert(sizeof condition <= sizeof Wait::condition);
    Wait wait{.kind = Wait::Condition};
    new (wait.condition) Condition(condition);
    wait.holds = [](void* stored) { return bool((*static_cast<Condition*>(stored))()); };
    return wait;
}

/// A sequence over several frames, written top to bottom with waits in it. It does not run before it is started or awaited.
///
///     Routine Mine::Blast() {
///         sparks->Play();
///         co_await Seconds(restTime);
///         co_await FadeOut();              // another routine; goes on in the frame in which that one ends
///     }
///
/// Take parameters by value, and never make a lambda a routine: references and captures would be gone after the first wait.
class [[nodiscard]] Routine {
public:
    struct Promise;
    using Handle = std::coroutine_handle<Promise>;

    Routine() = default;
    Routine(Routine&& other) noexcept : handle(std::exchange(other.handle, {})) {}
    Routine& operator=(Routine&& other) noexcept {
        std::swap(handle, other.handle);
        return *this;
    }
    ~Routine() {
        if (handle) handle.destroy();
    }

    /// Returns false if the routine is empty or has been started.
    explicit operator bool() const { return bool(handle); }

private:
    friend class RoutineRunner;
    friend struct Promise;
    explicit Routine(Handle coroutine) : handle(coroutine) {}

    Handle handle;
};

/// Runs a routine, and those that it awaits, from one wait to the next, whenever the frame loop or other code calls Step.
class RoutineRunner {
public:
    explicit RoutineRunner(Routine routine);
    RoutineRunner(const RoutineRunner&) = delete;
    RoutineRunner& operator=(const RoutineRunner&) = delete;
    ~RoutineRunner() { Clear(); }

    /// Runs to the next wait. Returns false once the routine has ended. Throws what the routine throws.
    bool Step() { return Advance(true); }
    /// Like Step, but never runs a routine that this one awaits: the step ends there, and the next step goes on behind it.
    bool StepOver() { return Advance(false); }
    /// Runs to the end at once, without waiting anywhere.
    void RunToEnd();

    bool HasEnded() const { return !innermost; }
    const Wait& WaitsFor() const { return wait; }

private:
    friend class Routines;
    friend struct Routine::Promise;

    bool Advance(bool runNested);
    void Clear();
    // Returns whether any of the runner's routines is a method of an object that has died.
    bool HasLostOwner() const;

    Routine::Handle innermost;              // the one that runs; the others wait for it
    Routine::Handle nested;                 // a routine that `innermost` has just begun to await
    Wait wait;
    std::shared_ptr<AsyncOp> operation;
};

/// Work that takes several frames, such as loading a scene. Routines can wait for its end with co_await.
class AsyncOp {
public:
    virtual ~AsyncOp() = default;
    bool IsDone() const { return isDone; }
    /// 0 to 1.
    float Progress() const { return isDone ? 1.0f : progress; }

protected:
    bool isDone = false;
    float progress = 0;
};

/// A routine that was started on a component. Hold it as a RoutineHandle: it is null once the routine has ended.
class RunningRoutine final : public Living {
public:
    void Stop();

private:
    friend class Routines;
    friend struct Routine::Promise;
    RunningRoutine(Routine routine, Component& host);

    RoutineRunner runner;
    Ref<Component> host;
    RunningRoutine* nextOfHost = nullptr;
    std::int64_t waitBegan = 0;     // a frame number
    double due = 0;                 // when a wait for seconds ends, on Time::time or Time::realTime
    bool isStepping = false;
    bool hasEnded = false;
    bool isAwaited = false;         // by another routine
};
using RoutineHandle = Ref<RunningRoutine>;

/// The little that co_await needs: await_transform has already told the runner what to wait for.
struct RoutineAwaiter {
    bool isReady = false;
    bool await_ready() const noexcept { return isReady; }
    void await_suspend(std::coroutine_handle<>) const noexcept {}
    void await_resume() const noexcept {}
};

struct Routine::Promise {
    Promise() = default;
    // Gets the routine's arguments; for a method the first one is its object.
    template<class First, class... Others>
    explicit Promise(First& first, Others&...) {
        if constexpr (std::is_convertible_v<std::remove_reference_t<First>*, const Living*>) {
            owner = Ref<const Living>(&first);
            hasOwner = true;
        }
    }

    Routine get_return_object() { return Routine(Handle::from_promise(*this)); }
    std::suspend_always initial_suspend() const noexcept { return {}; }
    std::suspend_always final_suspend() const noexcept { return {}; }
    void return_void() const noexcept {}
    void unhandled_exception() { error = std::current_exception(); }

    RoutineAwaiter await_transform(const Wait& wait);
    RoutineAwaiter await_transform(Routine&& routine);
    RoutineAwaiter await_transform(const RoutineHandle& started);
    RoutineAwaiter await_transform(const std::shared_ptr<AsyncOp>& operation);

    RoutineRunner* runner = nullptr;
    Handle outer;                   // the routine that waits for this one
    Ref<const Living> owner;        // the object whose method this is
    bool hasOwner = false;
    std::exception_ptr error;
};

} // namespace engine

template<class... Args>
struct std::coroutine_traits<engine::Routine, Args...> {
    static_assert((!std::is_reference_v<Args> && ...), "a routine takes its parameters by value, and is no lambda");
    using promise_type = engine::Routine::Promise;
};
template<class First, class... Args>
    requires std::is_convertible_v<std::remove_reference_t<First>*, const engine::Living*>
struct std::coroutine_traits<engine::Routine, First&, Args...> {
    static_assert((!std::is_reference_v<Args> && ...), "a routine takes its parameters by value");
    using promise_type = engine::Routine::Promise;
};
