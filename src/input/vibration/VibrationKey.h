#pragma once

#include <string>

namespace Vask {

/// The two motors of one side of a pad.
struct VibrationValue {
    float HighAmplitude = 0;            // strength of the fast motor
    float HighFrequency = 0;
    float LowAmplitude = 0;             // strength of the slow motor, the only value that the game sends to pads
    float LowFrequency = 0;

    /// Adds the strengths, and takes the mean of the frequencies.
    VibrationValue operator+(const VibrationValue& other) const;
    std::string ToString() const;
};

/// How a pad rumbles at a moment. All zero: not at all.
struct VibrationKey {
    VibrationValue LeftValue = {};
    VibrationValue RightValue = {};

    VibrationKey operator+(const VibrationKey& other) const { return {LeftValue + other.LeftValue, RightValue + other.RightValue}; }
    std::string ToString() const;
};

} // namespace Vask
