#pragma once

#include <chrono>
#include <cstdint>

namespace Vask {

/// A share of the frame, for work that can be spread over several:
///
///     limiter.StartTimer();
///     while (!limiter.LimitReached()) LoadNext();
///
/// While somebody plays, the machine's clock decides. In runs that must be equal every question stands for a piece of
/// work, and a millisecond allows one. Either way the first piece is always allowed, so that work never stands still.
class TimeLimiter {
public:
    enum class State : std::int32_t { WAITING = 1, RUNNING, DISPOSED };

    explicit TimeLimiter(float limitMilliseconds) : limitMilliseconds(limitMilliseconds) {}

    void StartTimer();
    void StartTimer(float newLimitMilliseconds);
    /// Ends the interval at once.
    void Reset();
    /// From now on it measures nothing.
    void Dispose() { state = State::DISPOSED; }

    /// Ask it before each piece of work. Also true before the first start.
    bool LimitReached();
    bool IsRunning() const { return state == State::RUNNING; }
    bool IsDisposed() const { return state == State::DISPOSED; }
    float LimitMilliseconds() const { return limitMilliseconds; }

private:
    using Clock = std::chrono::steady_clock;

    bool IsSpent() const;

    float limitMilliseconds;
    State state = State::WAITING;
    int pieces = 0;                 // allowed since the start
    Clock::time_point end;
};

} // namespace Vask
