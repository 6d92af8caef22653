#pragma once

#include <functional>
#include <span>
#include <vector>

#include "world/TileIndexer.h"
#include "world/map/GridNode.h"
#include "world/paths/Heap.h"
#include "world/paths/PathRequest.h"

class WorldGrid;

// Finds the cheapest way over the walk grid (A*), and reduces it to the few points at which a walker turns.
class Pathfinding {
public:
    // Searches at once, and calls the completion before it returns. A position off the grid has no way.
    void FindPath(WorldGrid& grid, const PathRequest& request, const std::function<void(PathResult)>& completion);

    static int GetDistance(const GridNode& a, const GridNode& b);  // without obstacles and penalties

private:
    using Cells = std::span<const TileIndexer>;
    using Chain = std::vector<const GridNode*>;

    static constexpr int STRAIGHT_COST = 10, DIAGONAL_COST = 14;

    bool Search(WorldGrid& grid, GridNode& start, const GridNode& target, Cells except);
    static int PrepareNodes(WorldGrid& grid);
    static Chain RetracePath(const GridNode& start, const GridNode& end);
    static Chain TurningPoints(const Chain& chain);
    static std::vector<Vector3> SimplifyPath(const WorldGrid& grid, const Chain& chain, Vector3 realEndPos,
                                             Cells except);
    static bool LineOfSight(const WorldGrid& grid, const GridNode& a, const GridNode& b, Cells except);

    Heap<GridNode> _open;  // keeps its memory from search to search
};
