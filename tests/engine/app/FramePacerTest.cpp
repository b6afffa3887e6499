/*
 * Gives a FramePacer the times of pictures and checks how many game steps of a sixtieth of a
 * second it asks for. Near 60 Hz it must be one step a picture; at other rates the sum has to fit
 * the time that has passed. The times are made up, so nothing here waits for a real clock.
 */
#include "engine/app/FramePacer.h"

#include <gtest/gtest.h>

#include <numeric>
#include <utility>

using namespace engine;

namespace {

// Returns how many steps the game makes for each picture. Pictures come `seconds` apart, and every other one is late by `jitter`.
std::vector<int> StepsAt(double seconds, int pictures, double jitter = 0) {
    FramePacer pacer;
    std::vector<int> steps;
    // No value means that no picture is due, which counts as 0 steps here.
    for (int i = 0; i < pictures; ++i) steps.push_back(pacer.StepsUntil(1000 + i * seconds + (i % 2 ? jitter : 0)).value_or(0));
    return steps;
}

TEST(FramePacer, OneStepAPictureOnUsualDisplays) {
    for (const double rate : {55.0, 59.94, 60.0, 61.0, 67.0})
        EXPECT_EQ(StepsAt(1 / rate, 2000), std::vector<int>(2000, 1)) << rate;
    EXPECT_EQ(StepsAt(1.0 / 60, 2000, 0.0009), std::vector<int>(2000, 1));
}

TEST(FramePacer, SameSpeedOnOtherDisplays) {
    for (const double rate : {20.0, 24.0, 30.0, 50.0, 75.0, 90.0, 120.0, 144.0, 240.0, 1000.0}) {
        // 100 s and the picture at their beginning, so 60 * 100 = 6000 steps are expected.
        const std::vector<int> steps = StepsAt(1 / rate, int(rate) * 100 + 1, 0.0003);
        const int sum = std::accumulate(steps.begin(), steps.end(), 0);
        EXPECT_NEAR(sum, 6000, 2) << rate;
        // Leaves out the first picture, which has no earlier one to measure from.
        const auto [least, most] = std::minmax_element(steps.begin() + 1, steps.end());
        EXPECT_LE(*most - *least, 1) << rate;
    }
}

TEST(FramePacer, MovesEvenlyOnOtherDisplays) {
    struct Display {
        int rate;
        int named;              // the rate that the system names, which may be that of another display
        double jitter;
    };
    constexpr Display displays[] = {{50, 50, 0.002},   {75, 75, 0.002},   {90, 90, 0.002},   {120, 120, 0.002}, {144, 144, 0.002},
                                    {240, 240, 0.002}, {60, 50, 0.0005}, {60, 75, 0.0005}, {60, 144, 0.0005}, {60, 165, 0.0005}};
    for (const auto& [rate, named, jitter] : displays) {
        FramePacer pacer;
        pacer.SetRate(named);
        double last = 0, shown = 0;
        int steps = 0;
        for (int i = 0; i < 1000; ++i) {
            steps += pacer.StepsUntil(1000 + i / double(rate) + (i % 2 ? jitter : 0)).value();
            // The place in game time that a picture shows: whole steps and the part of the next
            // one. At 144 Hz it should advance by 60 / 144 = 0.42 steps a picture.
            last = std::exchange(shown, steps + pacer.Part());
            if (i == 0) continue;
            EXPECT_NEAR(shown - last, 60.0 / rate, 0.02) << rate << " named " << named;
        }
        EXPECT_FALSE(pacer.StepsUntil(1000 + 999.0 / rate + 0.2 / named)) << "the display is not ready for another picture";
    }
}

TEST(FramePacer, ForgetsWhatIsBeyondThreeExtraSteps) {
    FramePacer pacer;
    pacer.StepsUntil(10);
    // Two seconds would be 120 steps. One and three extra are made, and the rest is dropped for
    // good, as the next line shows.
    EXPECT_EQ(pacer.StepsUntil(12), 4);
    EXPECT_EQ(pacer.StepsUntil(12 + 1.0 / 60), 1);

    pacer.Forget();
    EXPECT_EQ(pacer.StepsUntil(20), 1) << "loading is not caught up with";
    EXPECT_EQ(pacer.StepsUntil(20 + 1.0 / 60), 1);
}

} // namespace
