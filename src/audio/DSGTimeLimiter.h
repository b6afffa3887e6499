#pragma once

#include "content/TimeLimiter.h"
#include "engine/sound/SoundBank.h"
#include "flow/game/GlobalController.h"

namespace Vask {

/// Gives the making of sound groups the share of a frame that all loading has.
class DSGTimeLimiter final : public engine::SoundBankLimiter {
public:
    bool LimitReached() const override { return limiter.LimitReached(); }
    bool IsRunning() const override { return limiter.IsRunning(); }
    void StartTimer() override { limiter.StartTimer(GlobalController::asyncLoadTimeLimit); }

private:
    mutable TimeLimiter limiter{GlobalController::asyncLoadTimeLimit};
};

} // namespace Vask
