#include "engine/motion/Curve.h"

#include <gtest/gtest.h>

namespace {

// The landing of a block: it passes through its keys, never swings beyond them, and rests after the last one.
TEST(Curve, PassesThroughItsKeysAndRestsAtTheEnd) {
    Curve curve = Curve::EaseInOut(0, 0, 0.8f, 0);
    const Curve::Key keys[] = {{0.5f, -2}, {0.1f, -6}, {0.2857f, 2}, {0.5714f, 1}, {0.5f, -2}};  // in any order
    for (auto& key : keys) curve.Add(key.time, key.value);
    EXPECT_EQ(curve.Keys().size(), 6u);
    for (auto& key : keys) EXPECT_FLOAT_EQ(curve.At(key.time), key.value);
    for (float t = -1; t < 2; t += 0.001f) {
        EXPECT_GE(curve.At(t), -6.001f);
        EXPECT_LE(curve.At(t), 2.001f);
        EXPECT_LT(std::abs(curve.At(t + 0.001f) - curve.At(t)), 0.15f) << t;
    }
    EXPECT_EQ(curve.At(1), 0);
    EXPECT_FLOAT_EQ(Curve::Straight(0, 1, 2, 5).At(0.5f), 2);
    EXPECT_EQ(Curve().At(1), 0);
}

}  // namespace
