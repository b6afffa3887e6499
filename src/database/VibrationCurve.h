#pragma once

#include "engine/base/Curve.h"

namespace engine {
class Data;
class FieldReader;
}

namespace Vask {

/// How one side of a pad, left or right, rumbles over time. Most vibrations play the same curves on both sides. Each side has a
/// fast motor (High) and a slow one (Low), both with a strength of 0 to 1 and a frequency. Only `LowAmplitude` is sent to pads.
struct VibrationCurve {
    engine::Curve HighAmplitude;        // its last key ends the vibration
    engine::Curve HighFrequency;
    engine::Curve LowAmplitude;
    engine::Curve LowFrequency;

    /// Called by the builder, which packs the game's content. Also accepts a single curve, for the strength of both motors:
    /// `[[0, 1], [0.3, 0]]`.
    static void PrepareSource(engine::Data& source, engine::FieldReader& reader);
};

} // namespace Vask
