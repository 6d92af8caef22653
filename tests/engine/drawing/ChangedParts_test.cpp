#include "engine/drawing/ChangedParts.h"

#include <gmock/gmock.h>

namespace {

constexpr int WIDTH = 300, HEIGHT = 200;  // five squares by four, the last ones cut

using Parts = std::vector<DrawList::PixelRect>;

struct Case {
    const char* what;
    std::vector<Rect> before, after;  // pixels; y counts from above
    Parts changed;
};

DrawList ListOf(const std::vector<Rect>& rectangles) {
    DrawList list;
    list.Clear({{{1, 0, 0}, {0, 1, 0}, {0, 0, 1}, {}}, false, {}, WIDTH, HEIGHT});
    for (const Rect& one : rectangles) list.AddRectangle({}, one, {});
    return list;
}

}  // namespace

TEST(ChangedParts, AreFewRectanglesAroundTheSquaresThatLookDifferent) {
    const Rect dot{10, 10, 4, 4};
    const Parts whole{{0, 0, WIDTH, HEIGHT}};
    for (const Case& c : std::initializer_list<Case>{
             {"nothing", {dot}, {dot}, {}},
             {"something new", {}, {dot}, {{0, 0, 64, 64}}},
             {"something moves to another square", {dot}, {{70, 10, 4, 4}}, {{0, 0, 128, 64}}},
             {"a pixel reaches over the edge", {{60, 10, 3, 4}}, {{60, 10, 4.6f, 4}}, {{0, 0, 128, 64}}},
             {"the last square is smaller", {}, {{290, 195, 4, 4}}, {{256, 192, WIDTH, HEIGHT}}},
             {"the order of two", {dot, {12, 12, 60, 1}}, {{12, 12, 60, 1}, dot}, {{0, 0, 64, 64}}},
             {"outside", {dot}, {dot, {-50, 20, 40, 40}, {400, 20, 5, 5}}, {}},
             {"one below the other", {}, {{10, 10, 4, 100}}, {{0, 0, 64, 128}}},
             {"nearly all", {}, {{0, 0, 300, 130}}, whole},
         }) {
        ChangedParts changes;
        const auto show = [&changes](const std::vector<Rect>& rectangles) {
            changes.Start(WIDTH, HEIGHT);
            changes.Add(ListOf(rectangles));
            return changes.Take();
        };
        EXPECT_EQ(show(c.before), whole) << c.what;
        EXPECT_EQ(show(c.after), c.changed) << c.what;
        changes.Forget();
        EXPECT_EQ(show(c.after), whole) << c.what;
    }
}
