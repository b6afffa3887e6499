/*
 * Runs routines, coroutines that belong to a component, one step at a time. Start runs the first
 * step at once; later steps come from Resume, when the wait is over, or from ResumeAtEndOfFrame.
 * What a coroutine awaits is left in its RoutineRunner, where Run and IsDue read it after the
 * step. An ended routine is dead to its handles at once, but its memory stays until
 * ResumeAtEndOfFrame, so the loops over running can go by index while routines start and end.
 */
#include "engine/object/Routine.h"

#include "engine/base/Log.h"
#include "engine/object/Callback.h"
#include "engine/object/Component.h"
#include "engine/object/Routines.h"
#include "engine/object/SceneObject.h"
#include "engine/object/Time.h"

namespace engine {

namespace {

// Seconds by which waits end early, because rounding could make them a frame longer.
constexpr double early = 0.0001;

// RunToEnd does not wait between steps, so without a limit a routine that loops around a wait for
// ever would hang the game.
constexpr int mostStepsInOneGo = 10'000'000;

} // namespace

RoutineAwaiter Routine::Promise::await_transform(const Wait& wait) {
    if (wait.kind == Wait::Nothing) return {.isReady = true};
    runner->wait = wait;
    return {};
}

RoutineAwaiter Routine::Promise::await_transform(Routine&& routine) {
    runner->nested = std::exchange(routine.handle, {});
    return {.isReady = !runner->nested};
}

RoutineAwaiter Routine::Promise::await_transform(const RoutineHandle& started) {
    if (!started) return {.isReady = true};
    started->isAwaited = true;
    runner->wait = {.kind = Wait::Started, .routine = started};
    return {};
}

RoutineAwaiter Routine::Promise::await_transform(const std::shared_ptr<AsyncOp>& operation) {
    if (!operation || operation->IsDone()) return {.isReady = true};
    runner->wait = {.kind = Wait::Async};
    runner->operation = operation;
    return {};
}

RoutineRunner::RoutineRunner(Routine routine) : innermost(std::exchange(routine.handle, {})) {}

// Steps the innermost coroutine. When it finishes, the loop goes straight on with the one that
// awaited it. True means that the chain is waiting for something, false that all of it has ended.
bool RoutineRunner::Advance(bool runNested) {
    while (innermost) {
        wait = {};
        operation = nullptr;
        Routine::Handle current = innermost;
        current.promise().runner = this;
        current.resume();
        if (std::exception_ptr error = current.promise().error) {
            // An error ends the whole chain: the outer coroutines are destroyed too and get no
            // chance to catch it.
            Clear();
            std::rethrow_exception(error);
        }
        if (current.done()) {
            innermost = current.promise().outer;
            current.destroy();
        } else if (nested) {
            Routine::Handle asked = std::exchange(nested, {});
            if (!runNested) {
                asked.destroy();
                return true;
            }
            asked.promise().outer = current;
            innermost = asked;
        } else {
            return true;
        }
    }
    return false;
}

void RoutineRunner::RunToEnd() {
    for (int steps = 0; Step(); ++steps) {
        if (steps < mostStepsInOneGo) continue;
        LogError("A routine that should end at once does not end, and was stopped");
        return Clear();
    }
}

void RoutineRunner::Clear() {
    while (innermost) std::exchange(innermost, innermost.promise().outer).destroy();
}

bool RoutineRunner::HasLostOwner() const {
    // One lost owner anywhere in the chain is enough. hasOwner tells a dead owner from none, as
    // the reference is null in both cases.
    for (Routine::Handle frame = innermost; frame; frame = frame.promise().outer)
        if (frame.promise().hasOwner && !frame.promise().owner) return true;
    return false;
}

RunningRoutine::RunningRoutine(Routine routine, Component& hostComponent)
    : runner(std::move(routine)), host(&hostComponent) {}

void RunningRoutine::Stop() { Routines::End(*this, true); }

std::vector<RunningRoutine*> Routines::running;
bool Routines::hasEnded = false;
bool Routines::awaitedHasEnded = false;

RoutineHandle Routines::Start(Component& host, Routine routine) {
    if (!routine) return nullptr;
    if (!host.object || !host.object->IsActive()) {
        LogError(host.Describe(), ": a routine cannot start, because the object is inactive");
        return nullptr;
    }
    auto* started = new RunningRoutine(std::move(routine), host);
    started->nextOfHost = std::exchange(host.routines, started);
    running.push_back(started);
    // The routine is in both lists by now, since its first step may already stop it. If it ends in
    // that step, the handle returned is null.
    Run(*started);
    return started;
}

void Routines::Run(RunningRoutine& routine) {
    bool goesOn = false;
    bool failed = false;
    // Tells End to leave the coroutine alone: it cannot be destroyed in the middle of its own
    // step, so Run clears it afterwards.
    routine.isStepping = true;
    try {
        goesOn = !routine.runner.HasLostOwner() && routine.runner.Step();
    } catch (...) {
        LogCaught(routine.host.Last(), "a routine");
        failed = true;
    }
    routine.isStepping = false;
    // A routine that finished or lost its owner lets those that wait for it go on; one that threw
    // takes them with it.
    if (!goesOn) End(routine, failed);
    if (routine.hasEnded) return routine.runner.Clear();     // its own step may have stopped it
    const Wait& wait = routine.runner.wait;
    routine.waitBegan = Time::frameCount;
    // A wait of 2 seconds begun at time 10 is due at 11.9999.
    if (wait.kind == Wait::Scaled) routine.due = Time::time + wait.seconds - early;
    if (wait.kind == Wait::Real) routine.due = Time::realTime + wait.seconds - early;
}

void Routines::End(RunningRoutine& routine, bool endsThoseThatWait) {
    if (routine.hasEnded) return;
    // Set first, so that routines that wait for each other do not end one another for ever.
    routine.hasEnded = true;
    hasEnded = true;
    if (Component* host = routine.host.Last()) {
        RunningRoutine** link = &host->routines;
        while (*link && *link != &routine) link = &(*link)->nextOfHost;
        if (*link) *link = routine.nextOfHost;
    }
    if (routine.isAwaited) {
        awaitedHasEnded = true;
        if (endsThoseThatWait)
            for (std::size_t i = 0; i < running.size(); ++i)
                if (!running[i]->hasEnded && running[i]->runner.wait.routine == RoutineHandle(&routine)) End(*running[i], true);
    }
    // Makes the handles null, which is what IsDue looks for in a routine that waits for this one.
    routine.Die();
    if (!routine.isStepping) routine.runner.Clear();
}

void Routines::EndAllOf(Component& host) {
    while (host.routines) End(*host.routines, true);
}

bool Routines::IsDue(RunningRoutine& routine) {
    RoutineRunner& runner = routine.runner;
    switch (runner.wait.kind) {
    case Wait::FrameEnd: return false;
    case Wait::Started: return !runner.wait.routine;
    default: break;
    }
    // The waits below last at least until the next frame, even one of 0 seconds.
    if (routine.waitBegan == Time::frameCount) return false;
    switch (runner.wait.kind) {
    case Wait::Scaled: return Time::time >= routine.due;
    case Wait::Real: return Time::realTime >= routine.due;
    case Wait::Async: return runner.operation->IsDone();
    case Wait::Condition:
        // Run then ends the routine. The condition is not asked, as it may use the owner that is
        // gone.
        if (runner.HasLostOwner()) return true;
        try {
            return runner.wait.holds(runner.wait.condition);
        } catch (...) {
            LogCaught(routine.host.Last(), "what a routine waits for");
            End(routine, true);
            return false;
        }
    default: return true;
    }
}

void Routines::Resume() {
    // Routines that are started meanwhile are added at the end. They have had their first step, so this loop leaves them out.
    for (std::size_t i = 0, count = running.size(); i < count; ++i)
        if (!running[i]->hasEnded && IsDue(*running[i])) Run(*running[i]);
    // A routine that waits for another one goes on in the frame in which that ends.
    while (std::exchange(awaitedHasEnded, false)) {
        // One pass may not be enough: if A ends, B goes on, and if B then ends, the next pass
        // wakes C.
        for (std::size_t i = 0, count = running.size(); i < count; ++i) {
            RunningRoutine& waiting = *running[i];
            if (!waiting.hasEnded && waiting.runner.wait.kind == Wait::Started && IsDue(waiting)) Run(waiting);
        }
    }
}

void Routines::ResumeAtEndOfFrame() {
    for (std::size_t i = 0, count = running.size(); i < count; ++i)
        if (!running[i]->hasEnded && running[i]->runner.wait.kind == Wait::FrameEnd) Run(*running[i]);
    if (!std::exchange(hasEnded, false)) return;
    std::erase_if(running, [](RunningRoutine* routine) {
        if (!routine->hasEnded) return false;
        delete routine;
        return true;
    });
}

} // namespace engine
