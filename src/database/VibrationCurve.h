#pragma once

#include "engine/base/Curve.h"

namespace Vask {

/// How one side of a pad rumbles over time: two motors, each with a strength of 0 to 1 and a frequency.
struct VibrationCurve {
    engine::Curve HighAmplitude;        // its last key ends the vibration
    engine::Curve HighFrequency;
    engine::Curve LowAmplitude;
    engine::Curve LowFrequency;
};

} // namespace Vask
