#pragma once

#include "content/TimeLimiter.h"
#include "engine/sound/SoundBank.h"
#include "flow/game/GlobalController.h"

namespace Vask {

/// Spreads the creation of sound groups over several frames, each with the same time limit as for other loading.
class DSGTimeLimiter final : public engine::SoundBankLimiter {
public:
    bool LimitReached() const override { return limiter.LimitReached(); }
    bool IsRunning() const override { return limiter.IsRunning(); }
    void StartTimer() override { limiter.StartTimer(GlobalController::asyncLoadTimeLimit); }

private:
    mutable TimeLimiter limiter{GlobalController::asyncLoadTimeLimit};
};

} // namespace Vask
