#pragma once

#include "engine/base/Curve.h"

namespace engine {
class Data;
class FieldReader;
}

namespace Vask {

/// How one side of a pad rumbles over time: two motors, each with a strength of 0 to 1 and a frequency.
struct VibrationCurve {
    engine::Curve HighAmplitude;        // its last key ends the vibration
    engine::Curve HighFrequency;
    engine::Curve LowAmplitude;
    engine::Curve LowFrequency;

    /// Called by the builder. Also accepts a single curve, for the strength of both motors: `[[0, 1], [0.3, 0]]`.
    static void PrepareSource(engine::Data& source, engine::FieldReader& reader);
};

} // namespace Vask
