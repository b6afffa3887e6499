/*
 * Maps ranges, normalizes vectors, measures angles and runs an interpolation over several frames.
 * Both Angle functions end in the same clamped arc cosine, because rounding can push a cosine
 * slightly past 1, where the arc cosine is not a number.
 */
#include "core/VaskMath.h"

#include "engine/object/Time.h"

namespace Vask {

namespace VaskMath {

float MapValueRange(float value, float min, float max, float originalMin, float originalMax, bool clamped) {
    // With 5 from the range 0 to 10 and a target of 100 to 200, this is 100 * 5 / 10 + 100 = 150.
    // The original limits must differ, since their difference is the divisor.
    const float mapped = (max - min) * (value - originalMin) / (originalMax - originalMin) + min;
    return clamped ? Clamp(mapped, min, max) : mapped;
}

template<class Vector>
static Vector UnitOf(Vector v) {
    const float length = glm::length(v);
    // Shorter vectors count as zero, which avoids dividing by a length near 0.
    return length > 0.00001f ? v / length : Vector(0);
}
Vec2 Normalize(Vec2 v) { return UnitOf(v); }
Vec3 Normalize(Vec3 v) { return UnitOf(v); }

// Computes with doubles, so that the result is the same with every machine's math library.
static float AngleOfCosine(float cosine) { return float(std::acos(double(Clamp(cosine, -1.0f, 1.0f)))) * engine::DegreesPerRadian; }

float Angle(Vec2 a, Vec2 b) {
    const float lengths = glm::length(a) * glm::length(b);
    return lengths == 0 ? 0 : AngleOfCosine(glm::dot(a, b) / lengths);
}
// A vector without length normalizes to zero, so the dot product is 0 and its arc cosine 90
// degrees.
float Angle(Vec3 a, Vec3 b) { return AngleOfCosine(glm::dot(Normalize(a), Normalize(b))); }

} // namespace VaskMath

Routine InterpolationUtils::InterpolateAction(engine::Callback<void(float)> method, float secondsTaken,
                                              engine::Callback<void()> finalAction) {
    const double start = engine::Time::time;
    const double end = start + secondsTaken;
    // A duration of 0 or less skips the loop, so nothing divides by zero.
    while (engine::Time::time < end) {
        method(float((engine::Time::time - start) / (end - start)));
        co_await NextFrame();
    }
    // Frames seldom hit the end exactly, so the final 1 is passed separately.
    method(1);
    finalAction();
}

} // namespace Vask
