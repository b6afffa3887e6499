/*
 * Combines vibration values part by part and prints them for people to read. The mean of the
 * frequencies is taken pair by pair, so in longer sums the order matters: 100, 200 and 400 give
 * 150, then 275.
 */
#include "input/vibration/VibrationKey.h"

#include "engine/base/Text.h"

namespace Vask {

VibrationValue VibrationValue::operator+(const VibrationValue& other) const {
    return {HighAmplitude + other.HighAmplitude, (HighFrequency + other.HighFrequency) / 2, LowAmplitude + other.LowAmplitude,
            (LowFrequency + other.LowFrequency) / 2};
}

std::string VibrationValue::ToString() const {
    return engine::ToText("{ HA: ", HighAmplitude, ", HF: ", HighFrequency, " | LA: ", LowAmplitude, ", LF: ", LowFrequency, " }");
}

std::string VibrationKey::ToString() const { return "{ R: " + RightValue.ToString() + " | L: " + LeftValue.ToString() + " }"; }

} // namespace Vask
