#pragma once

#include <vector>

namespace engine {

/// One point of a curve. An infinite tangent makes a step: the value stays that of the earlier key until the later key's time.
struct CurveKey {
    float time = 0;
    float value = 0;
    float inTangent = 0;   // slope of the segment before
    float outTangent = 0;  // slope of the segment after

    bool operator==(const CurveKey&) const = default;
};

/// A value over time: cubic between its keys, constant before the first and after the last. Without keys it is 0.
class Curve {
public:
    Curve() = default;
    /// The keys may come in any order.
    explicit Curve(std::vector<CurveKey> keys) { SetKeys(std::move(keys)); }

    static Curve Constant(float value);
    static Curve Linear(float startTime = 0, float startValue = 0, float endTime = 1, float endValue = 1);
    /// Has a slope of 0 at both ends: 3t² - 2t³.
    static Curve EaseInOut(float startTime = 0, float startValue = 0, float endTime = 1, float endValue = 1);

    float Evaluate(float time) const;

    const std::vector<CurveKey>& Keys() const { return keys; }
    void SetKeys(std::vector<CurveKey> newKeys);
    bool Empty() const { return keys.empty(); }
    /// The time of the last key, 0 without keys.
    float Duration() const { return keys.empty() ? 0 : keys.back().time; }

    bool operator==(const Curve&) const = default;

private:
    std::vector<CurveKey> keys;  // sorted by time
};

}  // namespace engine
