#include "world/TilePlaces.h"

#include "Headless.h"
#include "engine/Isometric.h"

namespace {

using namespace ExtensionMethod;

class TilePlaces : public Headless {};

TEST_F(TilePlaces, CellsLieInDiamondsAndGetDeeperUpwards) {
    const struct {
        TileIndexer cell;
        float height;
        Vector3 world;
    } cases[] = {{{0, 0}, 0, {0, 0, 0}},
                 {{1, 0}, 0, {34.5, 17.25, 29.88}},
                 {{0, 1}, 0, {-34.5, 17.25, 29.88}},
                 {{1, 1}, 0, {0, 34.5, 59.76}},
                 {{0, 0}, 100, {0, 86.6, -50}}};
    for (const auto& [cell, height, world] : cases)
        EXPECT_LT((ConvertToWorldPosition(cell, height) - world).Length(), 0.01) << cell.x << "," << cell.y;
}

TEST_F(TilePlaces, APointLeadsBackToItsCell) {
    EXPECT_EQ(ConvertToIndex(Vector2{2.5f, 3.5f}), (TileIndexer{2, 4}));
    EXPECT_EQ(ConvertToIndex(Vector2{-0.5f, 0.49f}), (TileIndexer{0, 0}));
    for (const TileIndexer cell : {TileIndexer{0, 0}, TileIndexer{7, -3}, TileIndexer{255, 90}}) {
        EXPECT_EQ(ConvertToIndex(ConvertToIsoPosition(cell)), cell);
        const Vector2 middle = ConvertToWorldPosition(cell);
        EXPECT_EQ(ConvertToIndex(Isometric::GroundBelow(middle + Vector2{33, 0})), cell);
        EXPECT_EQ(ConvertToIndex(Isometric::GroundBelow(middle + Vector2{0, 18})), (cell + TileIndexer{1, 1}));
    }
}

}  // namespace
