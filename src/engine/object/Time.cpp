/*
 * Advance sets both deltas of a frame and adds them to sums, which are doubles because a float
 * would lose such small steps after a long run.
 */
#include "engine/object/Time.h"

namespace engine {

std::int64_t Time::frameCount = 0;
float Time::deltaTime = 0;
float Time::unscaledDeltaTime = 0;
double Time::time = 0;
double Time::realTime = 0;
float Time::timeScale = 1;

void Time::Advance(float delta) {
    ++frameCount;
    unscaledDeltaTime = delta;
    deltaTime = delta * timeScale;
    realTime += unscaledDeltaTime;
    time += deltaTime;
}

void Time::Reset() {
    frameCount = 0;
    deltaTime = unscaledDeltaTime = 0;
    time = realTime = 0;
    timeScale = 1;
}

} // namespace engine
