#include "world/paths/Pathfinding.h"

#include <deque>
#include <random>

#include "Headless.h"
#include "engine/files/Files.h"
#include "engine/values/Text.h"
#include "world/TilePlaces.h"
#include "world/map/MapData.h"
#include "world/map/WorldGrid.h"

namespace {

using ExtensionMethod::ConvertToIndex;
using ExtensionMethod::ConvertToIsoPosition;

class Paths : public Headless {
protected:
    // The first row is y = 0. S start, E end, # blocked, c in a closed area, x to be avoided, a blank has no node.
    void Lay(const std::vector<std::string>& rows) {
        request = {};
        grid.Init(int(rows[0].size()), int(rows.size()));
        grid.ForEach([&](GridNode*, int x, int y) {
            const char sign = rows[y][x];
            if (sign == ' ') return;
            const GridNode& node = grid.AddTile(tiles.emplace_back(x, y, sign == '#' ? "" : "grass"), sign != 'c', {});
            if (sign == 'S') request.pathStart = node.worldIsoPosition;
            if (sign == 'E') request.pathEnd = node.worldIsoPosition;
            if (sign == 'x') request.exceptPos.push_back(node.worldIsoPosition);
        });
    }

    std::vector<Vector3> Find() {
        std::vector<Vector3> path;
        finder.FindPath(grid, request, [&](PathResult result) {
            EXPECT_NE(result.success, result.path.empty());
            path = result.path;
        });
        return path;
    }

    std::deque<Tile> tiles;
    WorldGrid grid;
    Pathfinding finder;
    PathRequest request;
};

TEST_F(Paths, TurnOnlyWhereTheyMust) {
    const std::pair<std::vector<std::string>, const char*> cases[] = {
        {{"S....E"}, "5,0 "},
        {{"S.....", "......", ".....E"}, "5,2 "},
        {{"S...", "###.", "###E"}, "3,0 3,2 "},
        {{"S...", "   .", "   E"}, "3,0 3,2 "},
        {{"S#E", ".#.", "..."}, "0,2 2,2 2,0 "},
        {{"S#", "#E"}, ""},
        {{"S ", " E"}, ""},
        {{"ScE"}, ""},
        {{"SxE"}, ""},
    };
    for (const auto& [rows, turns] : cases) {
        Lay(rows);
        std::string found;
        for (const Vector3 point : Find())
            found += Text::Format("{0},{1} ", ConvertToIndex(point).x, ConvertToIndex(point).y);
        EXPECT_EQ(found, turns) << Text::Join(rows, "|");
    }
}

TEST_F(Paths, EndExactlyWhereAskedOrNotAtAll) {
    Lay({"S.#E"});
    request.pathEnd = {3, 0, -4};
    EXPECT_EQ(Find(), std::vector{request.pathEnd}) << "within the first cell";
    for (const float x : {-1.f, 2.f, 4.f, 1e20f, -1e20f}) {
        request.pathEnd = ConvertToIsoPosition(Vector2{x, 0});
        EXPECT_TRUE(Find().empty()) << x;
    }

    Lay({"S..E"});
    const Vector2 track[] = {{2.7f, -0.5f}, {9, 9}};
    grid.SetDisableGrid(track, false);
    EXPECT_TRUE(Find().empty());
    grid.SetDisableGrid(track, true);
    EXPECT_FALSE(Find().empty());
}

TEST_F(Paths, AreTheCheapestThereAre) {
    constexpr int SIDE = 14, UNREACHED = 1000000;
    std::mt19937 random(5);
    int reached = 0;
    for (int town = 0; town < 60; ++town) {
        std::vector<std::string> rows(SIDE, std::string(SIDE, '.'));
        for (std::string& row : rows)
            for (char& sign : row) sign = random() % 5 ? '.' : '#';
        rows[1][1] = 'S';
        rows[SIDE - 2][SIDE - 4] = 'E';
        Lay(rows);
        grid.ForEach([&](GridNode* node, int, int) { node->movementPenalty += random() % 4 ? 0 : 25; });

        std::vector<std::vector<int>> best(SIDE, std::vector(SIDE, UNREACHED));
        best[1][1] = 0;
        for (bool isBetter = true; std::exchange(isBetter, false);)
            grid.ForEach([&](GridNode* node, int x, int y) {
                for (const GridNode* next : grid.GetWalkableNeighbours(*node)) {
                    const int cost =
                        best[x][y] + (next->gridX == x || next->gridY == y ? 10 : 14) + next->movementPenalty;
                    if (cost >= best[next->gridX][next->gridY]) continue;
                    best[next->gridX][next->gridY] = cost;
                    isBetter = true;
                }
            });
        const int cost = Find().empty() ? UNREACHED : grid.NodeFromWorldPoint(request.pathEnd)->gCost;
        EXPECT_EQ(cost, best[SIDE - 4][SIDE - 2]) << Text::Join(rows, "\n");
        reached += cost != UNREACHED;
    }
    EXPECT_GT(reached, 30);
}

TEST_F(Paths, LeadRoundTheHousesOfTheFirstWorld) {
    MapData map;
    ASSERT_TRUE(map.InitializeFromFile(Files::ReadContent("cdn/data/tiled.txt").value_or("")));
    grid.Init(map.MapSize().x, map.MapSize().y);
    grid.ForEach([&](GridNode*, int x, int y) { grid.AddTile(*map.BaseTiles().Get(x, y), true, {}); });
    const auto block = [&](const BaseMapObjectData& object) {
        for (const TileIndexer offset : *object.Areas.Get("Idle_1"))
            grid.Get(object.Index.x + offset.x, object.Index.y + offset.y)->walkable = false;
    };
    for (const auto& [id, structure] : map.StructureList())
        if (id != "GATE") block(structure);
    for (const auto& scenery : map.EnvStructureList()) block(scenery);

    request.pathStart = ConvertToIsoPosition(TileIndexer{29, 34});
    request.pathEnd = ConvertToIsoPosition(TileIndexer{37, 35});
    const auto path = Find();
    ASSERT_GT(path.size(), 1u) << "the bakery stands between";
    Vector3 from = request.pathStart;
    for (const Vector3 to : path) {
        for (float part = 0.005f; part < 1; part += 0.01f)
            EXPECT_TRUE(grid.NodeFromWorldPoint(from + (to - from) * part)->walkable);
        from = to;
    }

    for (const auto& [id, structure] : map.StructureList()) {
        request.pathEnd = ConvertToIsoPosition(structure.DestPosition);
        EXPECT_FALSE(Find().empty()) << "nobody can visit " << id;
    }
}

}  // namespace
