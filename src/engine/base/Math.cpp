/*
 * Implements movement, angles, rotations, rounding and noise as functions without state of their
 * own; what SmoothDamp must remember lies in the caller's `velocity`. Movement is written once as
 * templates, which the overloads for numbers and vectors call. The functions that move along an
 * angle let DeltaAngle find the shorter way and then use the plain versions. Rotations take z as
 * forward and y as up.
 */
#include "engine/base/Math.h"

#include <glm/gtc/quaternion.hpp>

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

// Dot and Length for plain numbers let the templates below serve floats as well as GLM's vectors.
float Dot(float x, float y) { return x * y; }
template <class V>
float Dot(const V& x, const V& y) { return glm::dot(x, y); }

float Length(float x) { return std::fabs(x); }
template <class V>
float Length(const V& x) { return glm::length(x); }

template <class V>
V Towards(V current, V target, float step) {
    V way = target - current;
    float distance = Length(way);
    // A negative `step` leads away from the target; the test for 0 keeps that case from dividing
    // by 0.
    if (distance == 0 || distance <= step) return target;
    return current + way / distance * step;
}

template <class V>
V Damp(V current, V target, V& velocity, float smoothTime, float maxSpeed, float step) {
    if (!(step > 0)) return current;
    smoothTime = std::max(smoothTime, 0.0001f);
    float stiffness = 2 / smoothTime;
    float x = stiffness * step;
    float fade = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);  // close to exp(-x)

    V offset = current - target;
    float distance = Length(offset);
    float reach = maxSpeed * smoothTime;
    // Limits the speed by pretending that the target is nearer: a maxSpeed of 10 and a smoothTime
    // of 0.5 give a reach of 5. `current - offset` below is then that nearer point.
    if (distance > reach) offset *= reach / distance;

    V change = (velocity + stiffness * offset) * step;
    V result = current - offset + (offset + change) * fade;
    // Positive when the result lies beyond the target as seen from `current`; the movement then
    // ends exactly there, at rest.
    if (Dot(target - current, result - target) > 0) {
        velocity = V(0);
        return target;
    }
    velocity = (velocity - stiffness * change) * fade;
    return result;
}

template <class Float>
int32_t TruncateAny(Float x) {
    constexpr Float limit = 9223372036854775808.0f;  // 2^63
    // Converting a float that does not fit the integer type is undefined, so the range is checked
    // first; NaN fails both comparisons. Going through 64 bits makes the rest wrap: 4294967297.0
    // gives 1.
    return x > -limit && x < limit ? static_cast<int32_t>(static_cast<int64_t>(x)) : 0;
}

float Degrees(double radians) { return static_cast<float>(radians * (180 / M_PI)); }

Quat AboutAxis(float degrees, Vec3 axis) {
    // A quaternion holds the cosine and sine of half the angle, hence 360 and not 180. `axis` must
    // have length 1.
    double half = degrees * (M_PI / 360);
    float sine = static_cast<float>(std::sin(half));
    return Quat(static_cast<float>(std::cos(half)), sine * axis.x, sine * axis.y, sine * axis.z);
}

/// Perlin noise blends slanted planes, of which one goes through each point of a grid. Returns how high the plane of the grid
/// point (column, row) is at the offset (x, y) from that point. Each plane rises in one of 8 directions, none of them along the
/// grid's lines.
float Slope(int32_t column, int32_t row, float x, float y) {
    constexpr float steep = 0.92387953f, flat = 0.38268343f;
    uint32_t mixed = static_cast<uint32_t>(column) * 0x9E3779B1u ^ static_cast<uint32_t>(row) * 0x85EBCA77u;
    mixed = (mixed ^ (mixed >> 15)) * 0x2C1B3C6Du;
    mixed ^= mixed >> 13;
    // Bit 0 picks the steeper axis, bits 1 and 2 the signs, which makes the 8 directions.
    float alongX = mixed & 1 ? steep : flat;
    float alongY = mixed & 1 ? flat : steep;
    return (mixed & 2 ? alongX : -alongX) * x + (mixed & 4 ? alongY : -alongY) * y;
}

// Goes from 0 to 1 with no slope or curvature at either end, so that neighbouring grid cells join
// without a visible edge.
float Smooth(float t) { return t * t * t * (t * (t * 6 - 15) + 10); }

}  // namespace

float MoveTowards(float current, float target, float step) { return Towards(current, target, step); }
Vec2 MoveTowards(Vec2 current, Vec2 target, float step) { return Towards(current, target, step); }
Vec3 MoveTowards(Vec3 current, Vec3 target, float step) { return Towards(current, target, step); }

float SmoothDamp(float current, float target, float& velocity, float smoothTime, float maxSpeed, float step) {
    return Damp(current, target, velocity, smoothTime, maxSpeed, step);
}
Vec2 SmoothDamp(Vec2 current, Vec2 target, Vec2& velocity, float smoothTime, float maxSpeed, float step) {
    return Damp(current, target, velocity, smoothTime, maxSpeed, step);
}
Vec3 SmoothDamp(Vec3 current, Vec3 target, Vec3& velocity, float smoothTime, float maxSpeed, float step) {
    return Damp(current, target, velocity, smoothTime, maxSpeed, step);
}

float DeltaAngle(float from, float to) {
    float delta = to - from;
    // Differences within 180 degrees skip the remainder and keep their exact value. From 350 to
    // 10, -340 becomes 20.
    if (std::fabs(delta) > 180) delta = std::remainder(delta, 360.0f);
    return delta == -180 ? 180 : delta;
}

float LerpAngle(float from, float to, float t) { return from + DeltaAngle(from, to) * Clamp01(t); }

float MoveTowardsAngle(float current, float target, float step) {
    float delta = DeltaAngle(current, target);
    // Returns `target` as given, while a partial move is not wrapped: from 350 towards 10, a step
    // of 15 gives 365 and a step of 30 gives 10.
    if (std::fabs(delta) < step) return target;
    return MoveTowards(current, current + delta, step);
}

float SmoothDampAngle(float current, float target, float& velocity, float smoothTime, float maxSpeed, float step) {
    return SmoothDamp(current, current + DeltaAngle(current, target), velocity, smoothTime, maxSpeed, step);
}

float SignedAngle(Vec2 from, Vec2 to) {
    double across = double(from.x) * to.y - double(from.y) * to.x;
    double along = double(from.x) * to.x + double(from.y) * to.y;
    // The absolute value keeps the angle in 0..180 and the sign is added afterwards, so opposite
    // directions give 180, not -180.
    float angle = Degrees(std::atan2(std::fabs(across), along));
    return across < 0 ? -angle : angle;
}

float Repeat(float t, float length) {
    if (!(length > 0)) return 0;
    float rest = t - std::floor(t / length) * length;
    return rest > 0 && rest < length ? rest : 0;  // a `t` just below 0 rounds up to the length itself
}

// With a length of 3, a `t` of 4 gives 3 - |4 - 3| = 2, on the way down.
float PingPong(float t, float length) { return length > 0 ? length - std::fabs(Repeat(t, length * 2) - length) : 0; }

bool NearlyEqual(float x, float y) {
    // The exact comparison is needed for two zeros and for equal infinities, where the second test
    // fails.
    return x == y || std::fabs(x - y) < 1e-6f * std::max(std::fabs(x), std::fabs(y));
}
bool NearlyEqual(Vec2 x, Vec2 y) { return Length(x - y) < 1e-5f; }
bool NearlyEqual(Vec3 x, Vec3 y) { return Length(x - y) < 1e-5f; }

float RoundHalfEven(float x) { return std::nearbyint(x); }
double RoundHalfEven(double x) { return std::nearbyint(x); }

int32_t Truncate(float x) { return TruncateAny(x); }
int32_t Truncate(double x) { return TruncateAny(x); }

Quat FromEuler(Vec3 degrees) {
    // The right factor of a quaternion product acts first, so the order here fixes z, x, y.
    return AboutAxis(degrees.y, {0, 1, 0}) * AboutAxis(degrees.x, {1, 0, 0}) * AboutAxis(degrees.z, {0, 0, 1});
}

Vec3 ToEuler(const Quat& rotation) {
    double w = rotation.w, x = rotation.x, y = rotation.y, z = rotation.z;
    // The direction of the turned z axis gives the angles about x and y. The rest of the turn is about z.
    double forwardX = 2 * (x * z + w * y), forwardY = 2 * (y * z - w * x), forwardZ = 1 - 2 * (x * x + y * y);
    double level = std::hypot(forwardX, forwardZ);
    // When z points straight up or down, its direction tells nothing about y. The angle is then
    // set to 0 and the turn about z takes up the rest.
    double aboutY = level > 1e-6 ? std::atan2(forwardX, forwardZ) : 0;
    double sine = std::sin(aboutY), cosine = std::cos(aboutY);
    // Undoing the turn about y leaves the cosine of the z angle in rightX and its negative sine in
    // upX.
    double rightX = cosine * (1 - 2 * (y * y + z * z)) - sine * 2 * (x * z - w * y);
    double upX = cosine * 2 * (x * y - w * z) - sine * 2 * (y * z + w * x);

    Vec3 euler(Degrees(std::atan2(-forwardY, level)), Degrees(aboutY), Degrees(std::atan2(-upX, rightX)));
    return {Repeat(euler.x, 360), Repeat(euler.y, 360), Repeat(euler.z, 360)};
}

Quat LookRotation(Vec3 forward, Vec3 up) {
    float length = glm::length(forward);
    if (!(length > 0)) return Quat(1, 0, 0, 0);
    forward /= length;
    Vec3 right = glm::cross(up, forward);
    float width = glm::length(right);
    // If `up` is parallel to `forward`, there is no sideways axis, so the shortest turn from z to
    // `forward` is used.
    if (!(width > 1e-6f)) return Quat(Vec3(0, 0, 1), forward);
    right /= width;
    return glm::quat_cast(glm::mat3(right, glm::cross(forward, right), forward));
}

float PerlinNoise(float x, float y) {
    float left = std::floor(x), low = std::floor(y);
    int32_t column = Truncate(left), row = Truncate(low);
    x -= left;
    y -= low;
    // Blends the planes of the cell's four corners, first along x, then along y. Offsets count
    // from each corner, hence x - 1 for the right ones.
    float lower = LerpUnclamped(Slope(column, row, x, y), Slope(column + 1, row, x - 1, y), Smooth(x));
    float upper = LerpUnclamped(Slope(column, row + 1, x, y - 1), Slope(column + 1, row + 1, x - 1, y - 1), Smooth(x));
    constexpr float stretch = 0.70710678f;  // spreads the values from about 0.03 to 0.97
    return Clamp01(0.5f + stretch * LerpUnclamped(lower, upper, Smooth(y)));
}

}  // namespace engine
