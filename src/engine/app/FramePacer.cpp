#include "engine/app/FramePacer.h"

#include <cmath>

namespace engine {

void FramePacer::SetRate(int newRate) {
    rate = newRate;
    isBetween = rate > 0 && std::abs(rate - 60) > 1;        // the system rounds 59.94 Hz to 59 or 60
}

std::optional<int> FramePacer::StepsUntil(double now) {
    double passed = now - last;
    if (isFirst) {
        isFirst = false;
        last = now;
        owed = 0;
        return 1;
    }
    // No display has exactly 60 Hz. Without this tolerance, some pictures would get no step, or two.
    double tolerance = 0.002;
    if (isBetween) {
        // Calls come early or late, but the display shows pictures at even intervals. So count whole intervals, and add a tenth
        // of the difference from the clock, which is enough not to drift.
        const double beats = std::round(passed * rate);
        if (beats == 0) return std::nullopt;
        // With two displays, some systems report the rate of one, but show pictures at the rate of the other, mostly 60 Hz. So
        // an interval of about 1/60 s is not rounded to the reported rate.
        const double shown = std::abs(passed - step) < 0.001 ? step : beats / rate;
        passed = std::lerp(shown, passed, 0.1);
        tolerance = 0;
    }
    last += passed;
    owed += std::abs(passed - step) <= tolerance ? step : passed;
    // A step that is due within the tolerance is taken at once. Otherwise a display of 120 Hz whose rate is unknown would
    // sometimes get it a picture late. If `isBetween`, the tolerance is 0, because `passed` has been evened out above.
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
