/*
 * Pins down the number, angle, rotation, noise and box helpers, mostly with tables of inputs and
 * exact results. Scalar, vector and colour versions run through the same rows where they exist, so
 * they cannot drift apart. Results that game play depends on are compared exactly, while those
 * that pass through roots or trigonometry get a tolerance. Many rows sit on edges: zero lengths,
 * NaN, infinity, half turns and values beyond 32 bits.
 */
#include "engine/base/Bounds.h"
#include "engine/base/Math.h"

#include <gtest/gtest.h>

#include <cfloat>
#include <cmath>
#include <limits>

using namespace engine;

namespace {

constexpr float NaN = std::numeric_limits<float>::quiet_NaN();

float Apart(Vec3 a, Vec3 b) { return glm::length(a - b); }

}  // namespace

TEST(Math, LerpStaysBetweenItsEnds) {
    // The factor is held between 0 and 1, and NaN counts as 0. A factor of 0.25 gives 2 + 0.25 * 4
    // = 3.
    struct { float t, expected; } cases[] = {{-1, 2}, {0, 2}, {0.25f, 3}, {1, 6}, {7, 6}, {Infinity, 6}, {NaN, 2}};
    for (auto c : cases) {
        EXPECT_EQ(Lerp(2.0f, 6.0f, c.t), c.expected) << c.t;
        EXPECT_EQ(Lerp(Vec2(2), Vec2(6), c.t), Vec2(c.expected)) << c.t;
        EXPECT_EQ(Lerp(Color{2, 2, 2, 2}, Color{6, 6, 6, 6}, c.t).a, c.expected) << c.t;
    }
    EXPECT_EQ(LerpUnclamped(2.0f, 6.0f, -1), -2);
}

TEST(Math, MoveTowardsStopsAtItsTarget) {
    // The step is a distance without sign: it works downwards too, and a step past the target
    // lands exactly on it. With equal ends the vector version must not divide by a length of 0.
    struct { float from, to, step, expected; } cases[] = {
        {0, 10, 3, 3}, {0, -10, 3, -3}, {9, 10, 3, 10}, {5, 5, 1, 5}, {4, 9, 0, 4}, {0, 10, Infinity, 10}};
    for (auto c : cases) {
        SCOPED_TRACE(testing::Message() << c.from << " to " << c.to << " by " << c.step);
        EXPECT_EQ(MoveTowards(c.from, c.to, c.step), c.expected);
        EXPECT_EQ(MoveTowards(Vec3(0, c.from, 0), Vec3(0, c.to, 0), c.step), Vec3(0, c.expected, 0));
    }
    // The way is 10 long, so a step of 5 ends at its middle.
    EXPECT_LT(glm::length(MoveTowards(Vec2(0, 0), Vec2(6, 8), 5) - Vec2(3, 4)), 1e-6f);
}

TEST(Math, AnglesGoTheShortWay) {
    // Differences lie above -180 and up to 180, so a half turn is positive in both directions.
    // From -720 to 5 the two whole turns drop out and 5 remains.
    struct { float from, to, delta; } cases[] = {
        {0, 90, 90}, {350, 10, 20}, {10, 350, -20}, {0, 180, 180}, {180, 0, 180}, {0, 540, 180}, {-720, 5, 5}, {5, 5, 0}};
    for (auto c : cases) {
        SCOPED_TRACE(testing::Message() << c.from << " to " << c.to);
        EXPECT_EQ(DeltaAngle(c.from, c.to), c.delta);
        // The result counts on from the start and is not wrapped: halfway from 350 to 10 is 360,
        // not 0.
        EXPECT_EQ(LerpAngle(c.from, c.to, 0.5f), c.from + c.delta / 2);
        EXPECT_EQ(MoveTowardsAngle(c.from, c.to, 0), c.from);
        // Arriving gives the target as it was passed in: from -720 to 5 the result is 5, not -715.
        EXPECT_EQ(MoveTowardsAngle(c.from, c.to, 400), c.to);
    }
    EXPECT_EQ(MoveTowardsAngle(350, 10, 5), 355);
    EXPECT_EQ(MoveTowardsAngle(10, 350, 5), 5);

    // Counterclockwise is positive, lengths do not matter, and a vector without direction gives 0.
    EXPECT_FLOAT_EQ(SignedAngle({1, 0}, {0, 2}), 90);
    EXPECT_FLOAT_EQ(SignedAngle({0, 1}, {1, 0}), -90);
    EXPECT_FLOAT_EQ(SignedAngle({1, 0}, {-1, 0}), 180);
    EXPECT_FLOAT_EQ(SignedAngle({-1, 0}, {1, 0}), 180);
    EXPECT_EQ(SignedAngle({0, 0}, {1, 0}), 0);
}

// Bosses strafe with a smooth time below one step, so their speed depends on the exact formula.
TEST(Math, SmoothDampReachesTheKnownShareOfItsSpeed) {
    struct { int stepsPerSecond; float share; } cases[] = {{30, 0.28f}, {60, 0.48f}, {120, 0.68f}};
    for (auto c : cases) {
        const float step = 1.0f / c.stepsPerSecond, maxSpeed = 10;
        float x = 0, speed = 0;
        Vec2 point(0), velocity(0);
        // Fifty steps let the speed settle before it is measured. Even at 10 units a second they
        // cover under 17 units, so the target at 1000 stays far off and the speed limit stays in
        // force.
        for (int i = 0; i < 50; ++i) {
            x = SmoothDamp(x, 1000, speed, 0.01f, maxSpeed, step);
            // The target is also 1000 away, since 600 and 800 are the sides of such a triangle.
            // Limiting each axis by itself would make the point faster than x.
            point = SmoothDamp(point, {600, 800}, velocity, 0.01f, maxSpeed, step);
        }
        float before = x;
        x = SmoothDamp(x, 1000, speed, 0.01f, maxSpeed, step);
        // The distance of one step over its time is the real speed: at 60 steps a second about 4.8
        // of the allowed 10.
        EXPECT_NEAR((x - before) / step / maxSpeed, c.share, 0.005f) << c.stepsPerSecond;
        EXPECT_NEAR(glm::length(point), before, 0.001f) << "a vector is limited by its length";
    }
}

TEST(Math, SmoothDampArrivesWithoutPassing) {
    // The angle heads for 20 by the short way up, so it ends at 380 and is not wrapped.
    float x = 0, speed = 0, angle = 350, turn = 0;
    for (int i = 0; i < 300; ++i) {
        float next = SmoothDamp(x, 5, speed, 0.3f, Infinity, 1 / 60.0f);
        EXPECT_GE(next, x);
        EXPECT_LE(next, 5);
        x = next;
        angle = SmoothDampAngle(angle, 20, turn, 0.3f, Infinity, 1 / 60.0f);
    }
    EXPECT_NEAR(x, 5, 1e-3f);
    EXPECT_NEAR(angle, 380, 1e-3f);

    float fast = 7;
    // A step of 0 must not divide by the step to find the new speed.
    EXPECT_EQ(SmoothDamp(1, 5, fast, 0.3f, 10, 0), 1);
    EXPECT_EQ(fast, 7) << "a step of 0 keeps the speed";
    EXPECT_EQ(SmoothDamp(1, 5, fast, 0, 10, 0), 1);
    EXPECT_TRUE(std::isfinite(SmoothDamp(1, 5, fast, 0, 10, 160)));
}

TEST(Math, RepeatAndPingPong) {
    // Repeat wraps below zero as well: -1 becomes 2 at length 3. PingPong has a period of twice
    // the length, so 4 is on its way back at 2. For -1e-9, adding 360 rounds to 360 itself, which
    // must come out as 0.
    struct { float t, length, repeat, pingPong; } cases[] = {
        {0, 3, 0, 0}, {2, 3, 2, 2}, {3, 3, 0, 3}, {4, 3, 1, 2}, {-1, 3, 2, 1}, {7, 3, 1, 1}, {5, 0, 0, 0}, {-1e-9f, 360, 0, 0}};
    for (auto c : cases) {
        EXPECT_FLOAT_EQ(Repeat(c.t, c.length), c.repeat) << c.t;
        EXPECT_FLOAT_EQ(PingPong(c.t, c.length), c.pingPong) << c.t;
    }
}

TEST(Math, RoundingAndComparing) {
    // Halves go to the even neighbour. The last row is the largest float below a half: adding 0.5
    // and rounding down would turn it into 1.
    struct { float x, even; int32_t whole; } cases[] = {
        {0.5f, 0, 0}, {1.5f, 2, 1}, {2.5f, 2, 2}, {-0.5f, 0, 0}, {-1.5f, -2, -1}, {-2.7f, -3, -2}, {0.49999997f, 0, 0}};
    for (auto c : cases) {
        EXPECT_EQ(RoundHalfEven(c.x), c.even) << c.x;
        EXPECT_EQ(Truncate(c.x), c.whole) << c.x;
    }
    // The product rounds to 29 as a float. Worked out in double it would stay just below and be
    // cut to 28.
    EXPECT_EQ(Truncate(0.29f * 100.0f), 29);
    // Values beyond 32 bits keep their low 32 bits: 2^32 + 1024 leaves 1024, and 2^31 becomes the
    // least int.
    EXPECT_EQ(Truncate(4294967296.0f + 1024), 1024);
    EXPECT_EQ(Truncate(2147483648.0f), std::numeric_limits<int32_t>::min());
    EXPECT_EQ(Truncate(-4294967297.0), -1);
    // What does not even fit into 64 bits gives 0; 9.3e18 lies just above 2^63.
    for (float wild : {NaN, Infinity, -Infinity, FLT_MAX, -FLT_MAX, 9.3e18f}) EXPECT_EQ(Truncate(wild), 0) << wild;

    EXPECT_TRUE(Approximately(1, 1.0009f));
    EXPECT_FALSE(Approximately(0, 0.001f));
    EXPECT_FALSE(Approximately(NaN, NaN));
    // The tolerance grows with the numbers: 0.0005 is little beside 1000, but 0.00001 is too much
    // beside 1, and next to 0 nothing else passes.
    EXPECT_TRUE(NearlyEqual(1000, 1000.0005f));
    EXPECT_FALSE(NearlyEqual(1, 1.00001f));
    EXPECT_TRUE(NearlyEqual(0, 0));
    EXPECT_FALSE(NearlyEqual(0, 1e-9f));
}

TEST(Math, EulerAnglesTurnAboutZThenXThenY) {
    Vec3 nose = FromEuler({30, 0, 90}) * Vec3(1, 0, 0);  // z brings it up, x tilts it to the back
    EXPECT_LT(Apart(nose, {0, std::cos(Pi / 6), 0.5f}), 1e-6f);
    // Step by step: (0, 1, 0) goes to (0, 0, 1) about x, then to (1, 0, 0) about y.
    nose = FromEuler({90, 90, 0}) * Vec3(0, 1, 0);  // x lays it down, y swings it to the side
    EXPECT_LT(Apart(nose, {1, 0, 0}), 1e-6f);

    Vec3 cases[] = {{0, 0, 0},    {0, 0, 123},     {20, 0, 0},      {0, 200, 0},
                    {30, 40, 50}, {330, 200, 359}, {89.9f, 10, 20}, {270, 0, 60}};
    for (Vec3 euler : cases) {
        Vec3 back = ToEuler(FromEuler(euler));
        // Near 90 and 270 degrees the sine hardly changes with x, so small rounding errors become
        // large errors of the angle.
        float tolerance = std::fabs(std::cos(euler.x * RadiansPerDegree)) < 0.01f ? 0.1f : 1e-3f;
        // Compared by their difference, since 330 and -30 are the same angle.
        for (int axis = 0; axis < 3; ++axis)
            EXPECT_NEAR(DeltaAngle(euler[axis], back[axis]), 0, tolerance)
                << "axis " << axis << " of " << euler.x << " " << euler.y << " " << euler.z;
    }
    // With x at 90 degrees, y and z turn about the same line: the angles may differ, the pose must not.
    Quat up = FromEuler({90, 35, 10}), again = FromEuler(ToEuler(up));
    EXPECT_LT(Apart(up * Vec3(1, 2, 3), again * Vec3(1, 2, 3)), 1e-4f);
    // A tiny negative turn must read as exactly 0, not as nearly 360.
    for (int axis = 0; axis < 3; ++axis) EXPECT_EQ(ToEuler(FromEuler({0, 0, -1e-6f}))[axis], 0);
}

TEST(Math, LookRotationPointsZForward) {
    // Straight up and straight down are the hard ones: there the usual up axis is parallel to the
    // direction and cannot fix the roll.
    Vec3 directions[] = {{0, 0, 1}, {3, 0, 0}, {1, -2, 0.5f}, {0, 5, 0}, {0, -1, 0}, {0, 0, -1}};
    for (Vec3 forward : directions) {
        Quat rotation = LookRotation(forward);
        EXPECT_LT(Apart(rotation * Vec3(0, 0, 1), glm::normalize(forward)), 1e-5f);
        // The local up axis may lie flat but must not point down, or the view would be upside
        // down.
        EXPECT_GE((rotation * Vec3(0, 1, 0)).y, -1e-5f);
    }
    EXPECT_EQ(LookRotation({0, 0, 0}), Quat(1, 0, 0, 0));
}

TEST(Math, PerlinNoiseIsSmoothAndFillsItsRange) {
    float least = 1, most = 0, shiverLeast = 1, shiverMost = 0;
    for (int i = 0; i < 200000; ++i) {
        float x = i * 0.0137f - 900, y = i * 0.00731f - 100;
        float here = PerlinNoise(x, y);
        least = std::min(least, here);
        most = std::max(most, here);
        // Over 0.001 the value may change by 0.005 at most, so a jump at a cell border would show.
        ASSERT_NEAR(PerlinNoise(x + 0.001f, y), here, 0.005f);

        float shiver = PerlinNoise(0, i * 0.01f);  // the camera's shaking uses only the noise at x = 0
        shiverLeast = std::min(shiverLeast, shiver);
        shiverMost = std::max(shiverMost, shiver);
    }
    EXPECT_GE(least, 0);
    EXPECT_LE(most, 1);
    EXPECT_LT(least, 0.15f);
    EXPECT_GT(most, 0.85f);
    EXPECT_LT(shiverLeast, 0.25f);
    EXPECT_GT(shiverMost, 0.75f);
    // Gradient noise vanishes at whole coordinates, which is the middle of the range from 0 to 1.
    for (int i = -3; i < 4; ++i) EXPECT_EQ(PerlinNoise(i, 7 * i), 0.5f);
}

TEST(Bounds, EdgesAreInsideAtAnyDepth) {
    // The second argument is the full size: x runs from 8 to 12 and y from -1 to 1.
    Bounds deep({10, 0, 0}, {4, 2, FLT_MAX});
    struct { Vec3 point; bool inside; } cases[] = {
        {{10, 0, 0}, true}, {{12, 1, 0}, true}, {{8, -1, -666}, true}, {{12.001f, 0, 0}, false}, {{10, -1.001f, 0}, false}};
    for (auto c : cases) {
        SCOPED_TRACE(testing::Message() << c.point.x << " " << c.point.y << " " << c.point.z);
        EXPECT_EQ(deep.Contains(c.point), c.inside);
        EXPECT_EQ(deep.Contains2D(c.point), c.inside);
    }
    EXPECT_EQ(deep.ClosestPoint({100, -100, 5}), Vec3(12, -1, 5));

    Bounds flat({0, 0, 0}, {2, 2, 0});
    EXPECT_FALSE(flat.Contains({0, 0, 3}));
    EXPECT_TRUE(flat.Contains2D({0, 0}));
    // The added box spans 4 to 6 in x and -2 to 2 in y, so it widens the first one on three sides.
    flat.Include(Bounds({5, 0, 0}, {2, 4, 0}));
    EXPECT_EQ(flat.Min(), Vec3(-1, -2, 0));
    EXPECT_EQ(flat.Max(), Vec3(6, 2, 0));

    // The full size overflows to infinity here, so the centre must not be worked out from it.
    Bounds endless = Bounds::FromMinMax(Vec3(-FLT_MAX), Vec3(FLT_MAX));
    EXPECT_EQ(endless.center, Vec3(0));
    EXPECT_TRUE(endless.Contains({-666, 6666, 0}));
}
