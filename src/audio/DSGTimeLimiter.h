#pragma once

#include "content/TimeLimiter.h"
#include "engine/sound/SoundBank.h"
#include "flow/game/GlobalController.h"

namespace Vask {

/// Spreads the creation of sound groups, which are sounds with all their variations, over several frames. In each frame it may
/// take `asyncLoadTimeLimit` milliseconds. What else loads in the background does not count towards them.
class DSGTimeLimiter final : public engine::SoundBankLimiter {
public:
    bool LimitReached() const override { return limiter.LimitReached(); }
    bool IsRunning() const override { return limiter.IsRunning(); }
    void StartTimer() override { limiter.StartTimer(GlobalController::asyncLoadTimeLimit); }

private:
    mutable TimeLimiter limiter{GlobalController::asyncLoadTimeLimit};
};

} // namespace Vask
