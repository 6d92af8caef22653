#include "events/burrito/UIBookmarkBurrito.h"
#include "gtest/gtest.h"

// The bar looks full only when the burrito is done, and something is seen of the first point.
TEST(BurritoBookmark, ItsBarIsFullOnlyAtTheGoal) {
    const auto width = [](int points) { return UIBookmarkBurrito::GaugeWidth(points, 5000); };
    EXPECT_EQ(width(0), 0);
    EXPECT_EQ(width(10), 10);
    EXPECT_EQ(width(2500), 52);
    EXPECT_EQ(width(4900), 100);
    EXPECT_EQ(width(5000), 104);
    EXPECT_EQ(width(9000), 104);
}
