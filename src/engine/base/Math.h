#pragma once

// GLM_FORCE_CTOR_INIT must come before any header of GLM, so that its vectors start at zero everywhere.
#if defined(GLM_VERSION) && !defined(GLM_FORCE_CTOR_INIT)
#error "Include engine/base/Math.h instead of GLM"
#endif
#ifndef GLM_FORCE_CTOR_INIT
#define GLM_FORCE_CTOR_INIT
#endif
#include <glm/ext/matrix_float4x4.hpp>
#include <glm/ext/quaternion_float.hpp>
#include <glm/ext/vector_float2.hpp>
#include <glm/ext/vector_float3.hpp>
#include <glm/ext/vector_float4.hpp>
#include <glm/geometric.hpp>

#include <cstdint>

namespace engine {

using Vec2 = glm::vec2;
using Vec3 = glm::vec3;
using Vec4 = glm::vec4;
using Quat = glm::quat;
using Mat4 = glm::mat4;

inline constexpr float Pi = 3.1415927f;
inline constexpr float DegreesPerRadian = 180.0f / Pi;
inline constexpr float RadiansPerDegree = Pi / 180.0f;
inline constexpr float Infinity = __builtin_huge_valf();

/// Red, green, blue and alpha, normally 0..1; compared exactly.
struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
    bool operator==(const Color&) const = default;
};

inline Color operator+(Color x, Color y) { return {x.r + y.r, x.g + y.g, x.b + y.b, x.a + y.a}; }
inline Color operator-(Color x, Color y) { return {x.r - y.r, x.g - y.g, x.b - y.b, x.a - y.a}; }
inline Color operator*(Color x, Color y) { return {x.r * y.r, x.g * y.g, x.b * y.b, x.a * y.a}; }
inline Color operator*(Color x, float f) { return {x.r * f, x.g * f, x.b * f, x.a * f}; }
inline Color operator*(float f, Color x) { return x * f; }

/// A rectangle from its lower left corner.
struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    Vec2 Min() const { return {x, y}; }
    Vec2 Max() const { return {x + width, y + height}; }
    Vec2 Size() const { return {width, height}; }
    Vec2 Center() const { return {x + width * 0.5f, y + height * 0.5f}; }
    /// The left and lower edges are inside, the others are not: neighbours never share a point.
    bool Contains(Vec2 p) const { return p.x >= x && p.y >= y && p.x < x + width && p.y < y + height; }
    bool operator==(const Rect&) const = default;
};

// The functions below that lead from one value to another return the first one for a `t` or `step` of 0.

/// Returns 0 for NaN, such as `time / duration` where both are 0.
inline float Clamp01(float t) { return t > 0 ? (t < 1 ? t : 1.0f) : 0.0f; }

inline float LerpUnclamped(float from, float to, float t) { return from + (to - from) * t; }
inline Vec2 LerpUnclamped(Vec2 from, Vec2 to, float t) { return from + (to - from) * t; }
inline Vec3 LerpUnclamped(Vec3 from, Vec3 to, float t) { return from + (to - from) * t; }
inline Color LerpUnclamped(Color from, Color to, float t) { return from + (to - from) * t; }

inline float Lerp(float from, float to, float t) { return LerpUnclamped(from, to, Clamp01(t)); }
inline Vec2 Lerp(Vec2 from, Vec2 to, float t) { return LerpUnclamped(from, to, Clamp01(t)); }
inline Vec3 Lerp(Vec3 from, Vec3 to, float t) { return LerpUnclamped(from, to, Clamp01(t)); }
inline Color Lerp(Color from, Color to, float t) { return LerpUnclamped(from, to, Clamp01(t)); }

/// Goes at most `step` closer and never past the target.
float MoveTowards(float current, float target, float step);
Vec2 MoveTowards(Vec2 current, Vec2 target, float step);
Vec3 MoveTowards(Vec3 current, Vec3 target, float step);

/// Moves smoothly towards the target: about 60 % of the way in `smoothTime` seconds, and nearly all of it in three times as long.
/// `velocity` keeps the speed between calls; `step` is the seconds since the last call. `maxSpeed` limits the speed, and may be
/// `Infinity`.
float SmoothDamp(float current, float target, float& velocity, float smoothTime, float maxSpeed, float step);
Vec2 SmoothDamp(Vec2 current, Vec2 target, Vec2& velocity, float smoothTime, float maxSpeed, float step);
Vec3 SmoothDamp(Vec3 current, Vec3 target, Vec3& velocity, float smoothTime, float maxSpeed, float step);

// The functions for angles use degrees, counter-clockwise, and turn the shorter way round, such as 20 degrees from 350 to 10.

/// From one angle to another, above -180 and up to 180.
float DeltaAngle(float from, float to);
float LerpAngle(float from, float to, float t);
float MoveTowardsAngle(float current, float target, float step);
float SmoothDampAngle(float current, float target, float& velocity, float smoothTime, float maxSpeed, float step);
/// The angle from one direction to the other, above -180 and up to 180 degrees; counter-clockwise is positive.
float SignedAngle(Vec2 from, Vec2 to);

/// `t` wrapped into 0..length, also from below 0; 0 for a length of 0.
float Repeat(float t, float length);
/// `t` going up and down between 0 and length; 0 for a length of 0.
float PingPong(float t, float length);

/// Less than 0.001 apart.
inline bool Approximately(float x, float y) { return x - y < 0.001f && y - x < 0.001f; }
/// Equal but for rounding: within a millionth of the larger one.
bool NearlyEqual(float x, float y);
/// Less than 0.00001 apart.
bool NearlyEqual(Vec2 x, Vec2 y);
bool NearlyEqual(Vec3 x, Vec3 y);

/// The nearest whole number; halves go to the even one.
float RoundHalfEven(float x);
double RoundHalfEven(double x);
/// Towards zero. What does not fit into 32 bits wraps round; what does not fit into 64 bits, infinities and NaN give 0.
int32_t Truncate(float x);
int32_t Truncate(double x);

/// Degrees about each axis; z is applied first, then x, then y.
Quat FromEuler(Vec3 degrees);
/// The reverse of FromEuler. Returns angles from 0 to below 360.
Vec3 ToEuler(const Quat& rotation);
/// Turns z to `forward` and y as far as possible to `up`. No turn if `forward` has no length.
Quat LookRotation(Vec3 forward, Vec3 up = {0, 1, 0});

/// Returns smooth noise in 0..1: always the same value for the same coordinates, and 0.5 if both are whole numbers.
float PerlinNoise(float x, float y);

}  // namespace engine
