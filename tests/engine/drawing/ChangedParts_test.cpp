/*
 * Shows ChangedParts two pictures in a row, each as a DrawList of plain rectangles, and compares
 * the regions it returns with a table. The picture is divided into squares of 32 pixels, and the
 * answers are rectangles around the squares that differ. Each case starts with a new ChangedParts,
 * so its first picture counts as wholly changed, and so does the first one after Forget.
 */
#include "engine/drawing/ChangedParts.h"

#include <gmock/gmock.h>

namespace {

constexpr int WIDTH = 300, HEIGHT = 200;  // ten squares by seven, the last ones cut

using Parts = std::vector<DrawList::PixelRect>;

struct Case {
    const char* what;
    std::vector<Rect> before, after;  // pixels; y counts from above
    Parts changed;
};

DrawList ListOf(const std::vector<Rect>& rectangles) {
    DrawList list;
    // The axes are those of an identity view, so the rectangles can be given directly in pixels.
    list.Clear({{{1, 0, 0}, {0, 1, 0}, {0, 0, 1}, {}}, false, {}, WIDTH, HEIGHT});
    for (const Rect& one : rectangles) list.AddRectangle({}, one, {});
    return list;
}

}  // namespace

TEST(ChangedParts, AreFewRectanglesAroundTheSquaresThatLookDifferent) {
    const Rect dot{10, 10, 4, 4};
    const Parts whole{{0, 0, WIDTH, HEIGHT}};
    // Expected parts are left, top, right, bottom. In the last case 130 pixels touch five rows, 50
    // of 70 squares, and the whole picture is returned.
    for (const Case& c : std::initializer_list<Case>{
             {"nothing", {dot}, {dot}, {}},
             {"something new", {}, {dot}, {{0, 0, 32, 32}}},
             {"something moves to another square", {dot}, {{40, 10, 4, 4}}, {{0, 0, 64, 32}}},
             {"a pixel reaches over the edge", {{28, 10, 3, 4}}, {{28, 10, 4.6f, 4}}, {{0, 0, 64, 32}}},
             {"the last square is smaller", {}, {{290, 195, 4, 4}}, {{288, 192, WIDTH, HEIGHT}}},
             {"the order of two", {dot, {12, 12, 30, 1}}, {{12, 12, 30, 1}, dot}, {{0, 0, 32, 32}}},
             {"outside", {dot}, {dot, {-50, 20, 40, 40}, {400, 20, 5, 5}}, {}},
             {"one below the other", {}, {{10, 10, 4, 50}}, {{0, 0, 32, 64}}},
             {"two places", {}, {dot, {100, 100, 4, 4}}, {{0, 0, 32, 32}, {96, 96, 128, 128}}},
             {"more places than parts",
              {},
              {dot, {100, 100, 4, 4}, {140, 100, 4, 4}},
              {{0, 0, 32, 32}, {96, 96, 160, 128}}},
             {"nearly all", {}, {{0, 0, 300, 130}}, whole},
         }) {
        ChangedParts changes;
        const auto show = [&changes](const std::vector<Rect>& rectangles) {
            changes.Start(WIDTH, HEIGHT);
            const DrawList list = ListOf(rectangles);
            // The list ends with this call, so the next comparison can't reach back into it.
            changes.Add(list, list.Batches());
            return changes.Take(2);
        };
        EXPECT_EQ(show(c.before), whole) << c.what;
        EXPECT_EQ(show(c.after), c.changed) << c.what;
        changes.Forget();
        EXPECT_EQ(show(c.after), whole) << c.what;
    }
}
