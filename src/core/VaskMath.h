#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/object/Callback.h"

namespace Vask {

/// Math for gameplay in the x-y plane, which GLM does not have.
namespace VaskMath {

using engine::Approximately;
using engine::Clamp01;
using engine::Lerp;
using engine::MoveTowards;

inline bool Approximately(float a, float b, float epsilon) { return a - b < epsilon && b - a < epsilon; }
inline bool ApproximatelyZero(float a, float epsilon = 0.001f) { return -epsilon < a && a < epsilon; }
/// Returns whether each component of `a` and `b` differs by less than `epsilon`.
inline bool Compare(Vec2 a, Vec2 b, float epsilon = 0.001f) {
    return Approximately(a.x, b.x, epsilon) && Approximately(a.y, b.y, epsilon);
}
inline bool Compare(Vec3 a, Vec3 b, float epsilon = 0.001f) {
    return Compare(Vec2(a), Vec2(b), epsilon) && Approximately(a.z, b.z, epsilon);
}

/// If `min` is above `max`, values above `max` still become `max`.
template<class T>
constexpr T Clamp(T value, T min, T max) { return value > max ? max : value < min ? min : value; }
/// Returns 1 or -1; 1 for zero.
template<class T>
constexpr T Sign(T value) { return value < 0 ? T(-1) : T(1); }
/// Maps a value from the original range to the one from `min` to `max`.
float MapValueRange(float value, float min, float max, float originalMin, float originalMax, bool clamped);

inline float SqrMagnitude(Vec2 v) { return v.x * v.x + v.y * v.y; }
inline float SqrMagnitude(Vec3 v) { return v.x * v.x + v.y * v.y + v.z * v.z; }
inline float SqrMagnitudeNoZ(Vec3 v) { return v.x * v.x + v.y * v.y; }
inline float SqrDistance(Vec2 a, Vec2 b) { return SqrMagnitude(a - b); }
inline float SqrDistance(Vec3 a, Vec3 b) { return SqrMagnitude(a - b); }
inline float SqrDistanceTo2D(Vec3 a, Vec3 b) { return SqrMagnitudeNoZ(a - b); }
inline float DistanceTo2D(Vec3 a, Vec3 b) { return glm::length(Vec2(a - b)); }

/// Returns a zero vector if `v` has no length.
Vec2 Normalize(Vec2 v);
Vec3 Normalize(Vec3 v);
/// z of the cross product: above 0 if `a` has to turn counterclockwise to point the same way as `b`.
inline float CrossZ(Vec2 a, Vec2 b) { return a.x * b.y - a.y * b.x; }
/// Returns 0 to 180 degrees, or 0 if `a` or `b` has no length.
float Angle(Vec2 a, Vec2 b);
/// Returns the same, but 90 if `a` or `b` has no length.
float Angle(Vec3 a, Vec3 b);

} // namespace VaskMath

namespace InterpolationUtils {

/// Calls `method` in every frame with a value that rises from 0 to 1, then `finalAction`. Slow motion and pauses stretch the time.
Routine InterpolateAction(engine::Callback<void(float)> method, float secondsTaken, engine::Callback<void()> finalAction = {});

} // namespace InterpolationUtils

} // namespace Vask
