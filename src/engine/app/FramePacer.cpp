#include "engine/app/FramePacer.h"

#include <cmath>

namespace engine {

void FramePacer::SetRate(int newRate) {
    rate = newRate;
    isBetween = rate > 0 && std::abs(rate - 60) > 1;        // that of 59.94 Hz counts as 59 or 60
}

std::optional<int> FramePacer::StepsUntil(double now) {
    double passed = now - last;
    if (isFirst) {
        isFirst = false;
        last = now;
        owed = 0;
        return 1;
    }
    // A display of 60 Hz never shows exactly that: without this it would now and then skip a step or do two.
    double tolerance = 0.002;
    if (isBetween) {
        // Calls come early or late, but pictures are shown to the beat of the display. A tenth of the difference is
        // enough to keep the speed of the clock.
        const double beats = std::round(passed * rate);
        if (beats == 0) return std::nullopt;
        // Some systems name the rate of one display and wait for another, mostly one of 60 Hz.
        const double shown = std::abs(passed - step) < 0.001 ? step : beats / rate;
        passed = std::lerp(shown, passed, 0.1);
        tolerance = 0;
    }
    last += passed;
    owed += std::abs(passed - step) <= tolerance ? step : passed;
    // Faster displays come a little early or late too.
    const int steps = int((owed + tolerance) / step);
    if (steps > mostSteps) {
        owed = 0;
        return mostSteps;
    }
    owed -= steps * step;
    if (steps == 0 && !isBetween) return std::nullopt;
    return steps;
}

} // namespace engine
