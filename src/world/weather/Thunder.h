#pragma once

#include "core/types/EngineTypes.h"

namespace Vask {

/// Series of flashes, each series with one clap. Times are seconds.
class Thunder {
public:
    Vec2 pauseMinMax{1, 5};         // between two series
    Vec2 flashesMinMax{1, 5};
    Vec2 alphaMinMax{0.25f, 0.75f};
    float pause = 5;                // before the next series

    /// Advances the series by `step` seconds, and returns the opacity of the flash.
    float Update(float step);
    /// Chooses the length of the next pause at random.
    void DrawPause();
    /// Ends the series, and begins the pause anew.
    void Reset() { Enter(State::WAITING); }
    /// Ends a running series, as Reset does, but lets a running pause go on.
    void Interrupt() {
        if (state != State::WAITING) Reset();
    }

private:
    enum class State : std::uint8_t { WAITING, FLASH_IN, FLASH_OUT, BETWEEN };

    void BeginSeries();
    void BeginFlash();
    void Enter(State next);

    State state = State::WAITING;
    float timer = 0;                // in this state
    int flashesLeft = 0;
    float alpha = 0;
    float fadingTime = 0;
    float timeToNextFlash = 0;
};

} // namespace Vask
