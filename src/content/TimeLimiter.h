#pragma once

#include <chrono>
#include <cstdint>

namespace Vask {

/// Limits the time that work may take in one frame, if it can be spread over several:
///
///     limiter.StartTimer();
///     while (!limiter.LimitReached()) LoadNext();
///
/// While somebody plays, the machine's clock decides. Tests need the same course of events every time, so there pieces of work
/// are counted instead: a limit of 5 milliseconds allows 5 pieces. The first piece is always allowed, so that work never stands
/// still.
class TimeLimiter {
public:
    enum class State : std::int32_t { WAITING = 1, RUNNING, DISPOSED };

    explicit TimeLimiter(float limitMilliseconds) : limitMilliseconds(limitMilliseconds) {}

    void StartTimer();
    void StartTimer(float newLimitMilliseconds);
    /// Ends the time for this frame at once, so that LimitReached returns true.
    void Reset();
    /// Ends all measuring: LimitReached returns false from now on.
    void Dispose() { state = State::DISPOSED; }

    /// Call this before each piece of work. It also returns true before the first StartTimer.
    bool LimitReached();
    bool IsRunning() const { return state == State::RUNNING; }
    bool IsDisposed() const { return state == State::DISPOSED; }
    float LimitMilliseconds() const { return limitMilliseconds; }

private:
    using Clock = std::chrono::steady_clock;

    bool IsSpent() const;

    float limitMilliseconds;
    State state = State::WAITING;
    int pieces = 0;                 // calls of LimitReached since StartTimer
    Clock::time_point end;
};

} // namespace Vask
