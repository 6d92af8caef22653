/*
 * Times one search for a path across a grid with many obstacles. The grid and the request are made
 * once, and each pass runs the same search with the same finder, whose callback reports a failure
 * to the benchmark.
 */
#include "Figure.h"
#include "world/TilePlaces.h"
#include "world/map/Tile.h"
#include "world/map/WorldGrid.h"
#include "world/paths/Pathfinding.h"

// From corner to corner of a town of 100 x 100 cells, with a house of 4 x 5 cells every nine cells.
static void PathAcrossTheMap(benchmark::State& state) {
    constexpr int SIDE = 100;
    std::vector<Tile> tiles;
    for (int x = 0; x < SIDE; ++x)
        for (int y = 0; y < SIDE; ++y) tiles.emplace_back(x, y, "grass");
    WorldGrid grid;
    grid.Init(SIDE, SIDE);
    for (const Tile& tile : tiles) {
        const auto [x, y] = tile.Index;
        // Streets are five columns wide, then come four columns with houses, each set of them
        // shifted by three rows so that no straight lane leads through. At x = 14 the cells y = 1
        // to 5 are closed and y = 6 is open again. The goal at 99, 99 lies in a street, as 99 % 9
        // is 0.
        grid.AddTile(tile, true, std::nullopt).walkable = x % 9 < 5 || (y + x / 9 * 3) % 9 < 4;
    }

    Pathfinding finder;
    PathRequest request;
    request.pathEnd = ExtensionMethod::ConvertToIsoPosition(TileIndexer{SIDE - 1, SIDE - 1});
    for (auto _ : state)
        finder.FindPath(grid, request, [&](PathResult result) {
            if (!result.success) state.SkipWithError("there is no path");
        });
}
BENCHMARK(PathAcrossTheMap);
static const Figure PATH = Figure::AtMostMicroseconds("a path across the map", "PathAcrossTheMap", 1000);
