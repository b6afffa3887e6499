#pragma once

#include "engine/base/Math.h"

#include <cmath>

namespace Vask {

/// Moves something to and fro along one axis, between `min` and `max`.
struct Strafe {
    float min = 0, max = 0, speed = 0;
    bool towardsMin = false;

    /// Returns the place after this frame.
    float Step(float from, float maxSpeed, float deltaTime) {
        const float goal = towardsMin ? min : max;
        const float next = engine::SmoothDamp(from, goal, speed, 0.01f, maxSpeed, deltaTime);
        if (std::abs(next - goal) < 0.1f) towardsMin = !towardsMin;
        return next;
    }
};

} // namespace Vask
