#pragma once

namespace Vask {

/// The two motors of one side of a pad.
struct VibrationValue {
    float HighAmplitude = 0;            // strength of the fast motor
    float HighFrequency = 0;
    float LowAmplitude = 0;             // strength of the slow motor, the only one that pads here are told
    float LowFrequency = 0;
};

/// How a pad rumbles at a moment. All zero: not at all.
struct VibrationKey {
    VibrationValue LeftValue;
    VibrationValue RightValue;
};

} // namespace Vask
