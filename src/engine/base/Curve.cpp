/*
 * Builds curves from keys and evaluates them by cubic Hermite interpolation, relying on SetKeys to
 * keep the keys in order of time.
 */
#include "engine/base/Curve.h"

#include <algorithm>
#include <cmath>

namespace engine {

Curve Curve::Constant(float value) { return Curve({{0, value, 0, 0}}); }

Curve Curve::Linear(float startTime, float startValue, float endTime, float endValue) {
    // Two keys at the same time get slope 0 instead of a division by zero.
    float slope = endTime == startTime ? 0 : (endValue - startValue) / (endTime - startTime);
    return Curve({{startTime, startValue, slope, slope}, {endTime, endValue, slope, slope}});
}

Curve Curve::EaseInOut(float startTime, float startValue, float endTime, float endValue) {
    return Curve({{startTime, startValue, 0, 0}, {endTime, endValue, 0, 0}});
}

float Curve::Evaluate(float time) const {
    if (keys.empty()) return 0;
    // Finds the first key later than `time`. Of several keys at one time the last becomes `left`,
    // so the length below is never 0.
    auto right = std::upper_bound(keys.begin(), keys.end(), time, [](float t, const CurveKey& key) { return t < key.time; });
    if (right == keys.begin()) return right->value;
    auto left = right - 1;
    if (right == keys.end() || std::isinf(left->outTangent) || std::isinf(right->inTangent)) return left->value;

    float length = right->time - left->time;
    float t = (time - left->time) / length;
    float t2 = t * t, t3 = t2 * t;
    float rise = 3 * t2 - 2 * t3;
    // Tangents are slopes per unit of time, while t runs from 0 to 1, hence the factor `length`.
    return left->value * (1 - rise) + right->value * rise +
           ((t3 - 2 * t2 + t) * left->outTangent + (t3 - t2) * right->inTangent) * length;
}

void Curve::SetKeys(std::vector<CurveKey> newKeys) {
    keys = std::move(newKeys);
    // Stable, so keys at the same time keep their given order.
    std::stable_sort(keys.begin(), keys.end(), [](const CurveKey& a, const CurveKey& b) { return a.time < b.time; });
}

}  // namespace engine
