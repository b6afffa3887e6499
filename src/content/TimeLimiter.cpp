/*
 * Measures one frame's work between StartTimer and the call of LimitReached that finds the limit
 * spent.
 */
#include "content/TimeLimiter.h"

#include "engine/content/Loading.h"

namespace Vask {

void TimeLimiter::StartTimer() {
    if (IsDisposed()) return;
    state = State::RUNNING;
    pieces = 0;
    end = Clock::now() + std::chrono::microseconds(std::int64_t(limitMilliseconds * 1000));
}

void TimeLimiter::StartTimer(float newLimitMilliseconds) {
    limitMilliseconds = newLimitMilliseconds;
    StartTimer();
}

void TimeLimiter::Reset() {
    if (!IsDisposed()) state = State::WAITING;
}

// With a limit of 5 counted pieces, the first five calls return false and the sixth returns true.
// It then stays true until StartTimer.
bool TimeLimiter::LimitReached() {
    if (IsRunning() && ++pieces > 1 && IsSpent()) state = State::WAITING;
    return state == State::WAITING;
}

bool TimeLimiter::IsSpent() const {
    return engine::Loading::IsSpread() ? Clock::now() >= end : float(pieces) > limitMilliseconds;
}

} // namespace Vask
