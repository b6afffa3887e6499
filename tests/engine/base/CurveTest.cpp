/*
 * Runs curves, gradients and min-max values through tables of times and compares the results with
 * values worked out by hand. The curve cases feed the later ones, since a MinMaxCurve may hold one
 * or two curves and mixes its two parts by a second argument.
 */
#include "engine/base/MinMax.h"

#include <gtest/gtest.h>

using namespace engine;

TEST(Curve, GoesThroughItsKeysAndHoldsOutside) {
    Curve ease = Curve::EaseInOut();
    for (float t : {0.0f, 0.1f, 0.25f, 0.5f, 0.9f, 1.0f}) EXPECT_NEAR(ease.Evaluate(t), 3 * t * t - 2 * t * t * t, 1e-6f) << t;

    Curve line = Curve::Linear(2, 10, 4, 30);
    // An infinite tangent on either end of a stretch turns it into a step: the first key's fourth
    // value holds 1 until time 1, the last key's third value holds 5 until time 2.
    Curve steps({{0, 1, 0, Infinity}, {1, 5, 0, 0}, {2, 7, Infinity, 0}});
    Curve unsorted({{2, 8, 0, 0}, {0, 0, 0, 0}, {1, 4, 0, 0}});
    struct { const char* name; const Curve& curve; float time, expected; } cases[] = {
        {"ease", ease, -1, 0}, {"ease", ease, 5, 1},
        {"line", line, 0, 10}, {"line", line, 3, 20}, {"line", line, 3.5f, 25}, {"line", line, 9, 30},
        {"steps", steps, 0.999f, 1}, {"steps", steps, 1, 5}, {"steps", steps, 1.5f, 5}, {"steps", steps, 2, 7},
        {"unsorted", unsorted, 1, 4}, {"unsorted", unsorted, 1.5f, 6}, {"unsorted", unsorted, 3, 8}};
    for (auto& c : cases) EXPECT_NEAR(c.curve.Evaluate(c.time), c.expected, 1e-5f) << c.name << " at " << c.time;

    EXPECT_EQ(Curve().Evaluate(1), 0);
    EXPECT_EQ(Curve::Constant(3).Evaluate(-8), 3);
    EXPECT_EQ(Curve::Linear(1, 2, 1, 4).Evaluate(1), 4) << "two keys at one time make a step";
    EXPECT_EQ(unsorted.Duration(), 2);
}

TEST(Gradient, BlendsColourAndAlphaApart) {
    // Colour keys come in the wrong order on purpose. At 0.1 the alpha is halfway to 1 while the
    // colour is still held at red.
    Gradient gradient({{{0, 0, 1}, 1}, {{1, 0, 0}, 0.5f}}, {{0, 0}, {1, 0.2f}});
    struct { float time; Color expected; } cases[] = {
        {-1, {1, 0, 0, 0}}, {0.1f, {1, 0, 0, 0.5f}}, {0.5f, {1, 0, 0, 1}}, {0.75f, {0.5f, 0, 0.5f, 1}}, {2, {0, 0, 1, 1}}};
    for (auto& c : cases) EXPECT_EQ(gradient.Evaluate(c.time), c.expected) << c.time;
    EXPECT_EQ(Gradient().Evaluate(0.5f), Color());
}

TEST(MinMax, EveryModeReadsItsOwnPart) {
    // With 0.25 as the mix, 2 and 6 give 2 + 0.25 * 4 = 3.
    struct { MinMaxCurve value; float expected; } cases[] = {
        {3.0f, 3}, {{2.0f, 6.0f}, 3}, {Curve::Linear(), 0.5f}, {{Curve::Constant(1), Curve::Constant(5)}, 2}};
    for (auto& c : cases) EXPECT_FLOAT_EQ(c.value.Evaluate(0.5f, 0.25f), c.expected) << "mode " << int(c.value.mode);

    MinMaxCurve speed(2.0f, 6.0f);
    speed.mode = MinMaxMode::Constant;
    EXPECT_EQ(speed.Evaluate(0, 0), 6) << "the upper constant is the only one";
}
