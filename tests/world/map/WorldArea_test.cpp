#include "world/map/WorldArea.h"

#include "Headless.h"
#include "world/TilePlaces.h"

namespace {

class MapAreas : public Headless {
protected:
    MapAreas() {
        MapAreaData data;
        const auto add = [&](const char* name, std::vector<TileIndexer> corners) {
            data.Areas.Set(name, std::make_shared<const std::vector<TileIndexer>>(std::move(corners)));
        };
        add("empty", {});
        add("corner", {{0, 0}, {4, 0}, {4, 2}, {2, 2}, {2, 4}, {0, 4}});
        add("wedge", {{0, 0}, {10, 0}, {10, 10}});
        areas.AddAreaObject(data);
    }

    static Vector2 At(int x, int y) { return ExtensionMethod::ConvertToWorldPosition({x, y}); }

    WorldArea areas;
};

TEST_F(MapAreas, TheFirstThatHoldsACellCounts) {
    const std::pair<Vector2, const char*> cases[] = {
        {{1, 1}, "corner"},  {{4, 1}, "corner"},  {{0, 4}, "corner"}, {{2, 1}, "corner"}, {{3, 2}, "corner"},
        {{3, 2.5}, "wedge"}, {{10, 10}, "wedge"}, {{3, 3.5}, "-"},    {{6, 6}, "-"},      {{-0.1, 1}, "-"},
        {{2, -1}, "-"},      {{0, 5}, "-"},       {{11, 0}, "-"}};
    for (const auto& [cell, name] : cases)
        EXPECT_EQ(areas.GetAreaName(cell).value_or("-"), name) << cell.x << "," << cell.y;
    EXPECT_TRUE(areas.GetAreaIndexes("unknown").empty());
}

TEST_F(MapAreas, AreFoundFromTheScreen) {
    EXPECT_EQ(areas.GetAreaNameWithWorldPoint(At(1, 3)), "corner");
    EXPECT_EQ(areas.GetAreaNameWithWorldPoint(At(3, 5)), std::nullopt);

    std::set<std::string> names;
    areas.OverlapedAreaNames({-10, 300, 20, 100}, names);
    EXPECT_EQ(names, std::set<std::string>{"wedge"});

    using Names = std::vector<std::string>;
    EXPECT_EQ(areas.GetIntersectionAreaNames(At(3, -1), At(3, 1), {}), (Names{"corner", "wedge"}));
    EXPECT_EQ(areas.GetIntersectionAreaNames(At(3, -1), At(3, 1), {"corner"}), Names{"wedge"});
    EXPECT_EQ(areas.GetIntersectionAreaNames(At(7, 1), At(8, 2), {}), Names{});
}

}  // namespace
