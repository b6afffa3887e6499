#include <cmath>
#include <gtest/gtest.h>
#include <limits>

// Replays and saved checksums need arithmetic that gives the same bits everywhere. This test fails if a compiler flag makes
// arithmetic faster but less exact.
TEST(Arithmetic, IsExactToTheBit) {
    volatile float third = 1.0f / 3.0f;
    volatile float three = 3.0f;
    EXPECT_EQ(third * three - 1.0f, 0.0f) << "the product is rounded before the difference";

    volatile float none = std::numeric_limits<float>::quiet_NaN();
    EXPECT_TRUE(std::isnan(none)) << "NaN is recognised";

    volatile float tiny = std::numeric_limits<float>::min();
    EXPECT_GT(tiny / 2.0f, 0.0f) << "tiny numbers are kept";
}
