#pragma once

#include "engine/base/Curve.h"
#include "engine/base/Gradient.h"

#include <cstdint>
#include <utility>

namespace engine {

enum class MinMaxMode : uint8_t {
    Constant,       // `max` alone
    TwoConstants,   // anywhere between `min` and `max`
    OverTime,       // `maxOverTime` alone
    TwoOverTime,    // anywhere between `minOverTime` and `maxOverTime`
};

/// A setting of particles: one value or a range, fixed or changing over time.
template <class Value, class Track>
struct MinMax {
    MinMaxMode mode = MinMaxMode::Constant;
    Value min{};
    Value max{};  // also holds the value of `Constant`
    Track minOverTime;
    Track maxOverTime;  // also holds the track of `OverTime`

    MinMax() = default;
    MinMax(Value value) : min(value), max(value) {}
    MinMax(Value min, Value max) : mode(MinMaxMode::TwoConstants), min(min), max(max) {}
    MinMax(Track track) : mode(MinMaxMode::OverTime), maxOverTime(std::move(track)) {}
    MinMax(Track min, Track max) : mode(MinMaxMode::TwoOverTime), minOverTime(std::move(min)), maxOverTime(std::move(max)) {}

    /// `time` is the part (0..1) of the particle's life that is over, or of the effect's duration for emission and values that
    /// particles start with. For `colorBySpeed`, it is the particle's speed divided by `topSpeed`. `random` (0..1) is the place
    /// in the range.
    Value Evaluate(float time, float random) const {
        switch (mode) {
            case MinMaxMode::TwoConstants: return Lerp(min, max, random);
            case MinMaxMode::OverTime: return maxOverTime.Evaluate(time);
            case MinMaxMode::TwoOverTime: return Lerp(minOverTime.Evaluate(time), maxOverTime.Evaluate(time), random);
            default: return max;
        }
    }

    bool operator==(const MinMax&) const = default;
};

using MinMaxCurve = MinMax<float, Curve>;
using MinMaxGradient = MinMax<Color, Gradient>;

}  // namespace engine
