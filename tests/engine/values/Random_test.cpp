/*
 * Pins the numbers drawn from a seed and checks the bounds of whole and real draws.
 */
#include "engine/values/Random.h"

#include <gtest/gtest.h>

#include <climits>
#include <vector>

// Replays and bug reports rely on these very numbers.
TEST(Random, ASeedGivesTheSameGameEverywhere) {
    Random::Seed(7);
    std::vector<int> drawn;
    for (int i = 0; i < 8; ++i) drawn.push_back(Random::Int(0, 100));
    EXPECT_EQ(drawn, (std::vector{38, 1, 90, 58, 45, 24, 46, 32}));
    EXPECT_FLOAT_EQ(Random::Float(-1, 1), -0.7314835f);

    RandomSource tool(7);
    EXPECT_EQ(tool.Int(0, 100), drawn[0]);
}

TEST(Random, KeepsItsBounds) {
    RandomSource source(1);
    std::vector<int> counts(6);
    // The upper bound is left out: -2 to 3 are six values, and a drawn 4 would make at() throw.
    for (int i = 0; i < 60'000; ++i) ++counts.at(static_cast<std::size_t>(source.Int(-2, 4) + 2));
    for (const int count : counts) EXPECT_NEAR(count, 10'000, 500);

    EXPECT_EQ(source.Int(3, 3), 3);
    EXPECT_EQ(source.Int(3, -3), 3);
    // This range is wider than an int can count, so its width must not overflow.
    EXPECT_LT(source.Int(INT_MIN, INT_MAX), INT_MAX);
    for (int i = 0; i < 1000; ++i) {
        const float value = source.Float(0.1f, 0.3f);
        EXPECT_TRUE(value >= 0.1f && value <= 0.3f) << value;
    }
    EXPECT_EQ(source.Float(2, 2), 2.0f);
}
