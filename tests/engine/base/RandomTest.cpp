/*
 * Tests the random source in two ways: fixed seeds must give recorded numbers, and large samples
 * must fill their ranges evenly. The shared generators are covered last, through ResetStatics,
 * which has to bring them back to the same start.
 */
#include "engine/base/Random.h"
#include "engine/base/Static.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <climits>
#include <map>
#include <vector>

using namespace engine;

// Recorded input is played back against these numbers: if they change, every recording is lost.
TEST(Random, ASeedGivesTheSameNumbersForEver) {
    Random random(42);
    std::vector<int> drawn;
    for (int i = 0; i < 6; ++i) drawn.push_back(random.Int(0, 1000));
    EXPECT_EQ(drawn, (std::vector<int>{549, 122, 107, 59, 744, 449}));

    std::vector<int> cards{1, 2, 3, 4, 5, 6};
    // Seeding again discards the six draws above, so the shuffle starts from the same state.
    random.Seed(42);
    random.Shuffle(cards);
    EXPECT_EQ(cards, (std::vector<int>{3, 2, 6, 5, 1, 4}));
}

TEST(Random, RangesKeepTheirEnds) {
    Random random(7);
    std::map<int, int> counts;
    // The upper end is left out, so the values are -1, 0 and 1.
    for (int i = 0; i < 30000; ++i) ++counts[random.Int(-1, 2)];
    EXPECT_EQ(counts.size(), 3u);
    for (auto [value, count] : counts) EXPECT_NEAR(count, 10000, 500) << value;
    EXPECT_EQ(random.Int(0, 0), 0);
    // A range that is empty or upside down gives its first argument.
    EXPECT_EQ(random.Int(5, 2), 5);
    // The width of this range, 2^32 - 1, does not fit into an int.
    for (int i = 0; i < 100; ++i) EXPECT_LT(random.Int(INT_MIN, INT_MAX), INT_MAX);

    float least = 1, most = 0;
    for (int i = 0; i < 100000; ++i) {
        // For floats the ends may come in either order.
        float value = random.Float(0.7f, 0.1f);
        ASSERT_TRUE(value >= 0.1f && value <= 0.7f);
        least = std::min(least, value);
        most = std::max(most, value);
    }
    EXPECT_NEAR(least, 0.1f, 1e-4f);
    EXPECT_NEAR(most, 0.7f, 1e-4f);
    EXPECT_EQ(random.Float(3, 3), 3);
}

TEST(Random, PointsAreSpreadEvenly) {
    Random random(3);
    int inner = 0, high = 0;
    Vec3 sum(0);
    for (int i = 0; i < 20000; ++i) {
        Vec2 inside = random.InsideDisc();
        ASSERT_LE(glm::length(inside), 1.00001f);
        inner += glm::length(inside) < 0.5f;
        ASSERT_NEAR(glm::length(random.OnCircle()), 1, 1e-5f);
        Vec3 direction = random.OnSphere();
        ASSERT_NEAR(glm::length(direction), 1, 1e-5f);
        high += direction.z > 0.5f;
        sum += direction;
    }
    // Half the radius holds a quarter of the area. Drawing the radius evenly would put about 10000
    // points there.
    EXPECT_NEAR(inner, 5000, 300) << "a quarter of the area";
    // Slices of equal height have equal area on a sphere, and z above 0.5 is a quarter of the
    // height.
    EXPECT_NEAR(high, 5000, 300) << "a quarter of the sphere";
    EXPECT_LT(glm::length(sum), 500);
}

TEST(Random, EveryTestStartsWithTheSamePlay) {
    ResetStatics();
    int first = Random::Play().Int(0, 1 << 30);
    // Uneven use of both generators before the reset must leave no trace after it.
    Random::Looks().Value();
    Random::Play().Value();
    ResetStatics();
    EXPECT_EQ(Random::Play().Int(0, 1 << 30), first);
}
