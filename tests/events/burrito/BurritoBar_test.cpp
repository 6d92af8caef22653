#include "events/burrito/BurritoBar.h"

#include "events/burrito/PopupTeamBurrito.h"
#include "events/burrito/UIBookmarkBurrito.h"
#include "gtest/gtest.h"

// A bar looks full only when the burrito is done, and something is seen of the first point.
TEST(BurritoBar, IsFullOnlyAtTheGoal) {
    const struct {
        int points;
        float inPopup, onBookmark;
    } cases[] = {{0, 0, 0}, {1, 20, 10}, {2500, 225, 52}, {4900, 430, 100}, {5000, 450, 104}, {9000, 450, 104}};
    for (const auto& [points, inPopup, onBookmark] : cases) {
        EXPECT_EQ(PopupTeamBurrito::BAR.WidthAt(points, 5000), inPopup) << points;
        EXPECT_EQ(UIBookmarkBurrito::BAR.WidthAt(points, 5000), onBookmark) << points;
    }
}
