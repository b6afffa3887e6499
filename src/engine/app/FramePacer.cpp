#include "engine/app/FramePacer.h"

#include <cmath>

namespace engine {

namespace {
constexpr double step = 1.0 / 60;
constexpr double tolerance = 0.002;
}

int FramePacer::StepsUntil(double now) {
    const double passed = now - last;
    last = now;
    if (isFirst) {
        isFirst = false;
        owed = 0;
        return 1;
    }
    // A display of 60 Hz never shows exactly that: without this it would now and then skip a step or do two.
    owed += std::abs(passed - step) <= tolerance ? step : passed;
    // Faster displays come a little early or late too.
    const int steps = int((owed + tolerance) / step);
    if (steps > mostSteps) {
        owed = 0;
        return mostSteps;
    }
    owed -= steps * step;
    return steps;
}

} // namespace engine
