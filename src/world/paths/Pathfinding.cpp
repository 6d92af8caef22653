/*
 * Searches the walk grid with A* and shortens the result to a few points. FindPath checks both
 * ends, Search leaves the way in the nodes' parent fields, RetracePath reads it back, and
 * SimplifyPath keeps only the turns that are needed. Costs, parents and settled marks live in the
 * grid's own nodes, so searches on one grid must not overlap, and the way must be read before the
 * next search.
 */
#include "world/paths/Pathfinding.h"

#include <algorithm>
#include <climits>
#include <cstdlib>

#include "world/TilePlaces.h"
#include "world/map/WorldGrid.h"

namespace {

TileIndexer CellOfNode(const GridNode& node) { return {node.gridX, node.gridY}; }

bool IsAmongCells(std::span<const TileIndexer> cells, TileIndexer cell) {
    return std::find(cells.begin(), cells.end(), cell) != cells.end();
}

// Counts a diagonal move as one step: 5 cells across and 3 down take 5 steps.
int StepsBetween(const GridNode& a, const GridNode& b) {
    return std::max(std::abs(a.gridX - b.gridX), std::abs(a.gridY - b.gridY));
}

}  // namespace

void Pathfinding::FindPath(WorldGrid& grid, const PathRequest& request,
                           const std::function<void(PathResult)>& completion) {
    std::vector<TileIndexer> except;
    for (const Vector3 position : request.exceptPos) except.push_back(ExtensionMethod::ConvertToIndex(position));
    GridNode* start = grid.NodeFromWorldPoint(request.pathStart);
    const GridNode* target = grid.NodeFromWorldPoint(request.pathEnd);

    // The order matters: both nodes are tested for null before Search gets them by reference.
    const bool success =
        start && target && start->walkable && target->walkable && Search(grid, *start, *target, except);
    std::vector<Vector3> path;
    if (success) path = SimplifyPath(grid, RetracePath(*start, *target), request.pathEnd, except);
    completion({request.id, request.index, std::move(path), success, request.callback});
}

// For 5 cells across and 3 down: 3 diagonal steps of 14 and 2 straight ones of 10 make 62.
int Pathfinding::GetDistance(const GridNode& a, const GridNode& b) {
    const int diagonals = std::min(std::abs(a.gridX - b.gridX), std::abs(a.gridY - b.gridY));
    return DIAGONAL_COST * diagonals + STRAIGHT_COST * (StepsBetween(a, b) - diagonals);
}

// Every tile has a penalty. An estimate that left it out would be half the true cost, and the search would spread
// over the whole map; so it counts the least penalty for each step that remains.
bool Pathfinding::Search(WorldGrid& grid, GridNode& start, const GridNode& target, Cells except) {
    // The loop never enters a closed area, so this spares a search of everything reachable. A
    // start in a closed area is fine, as only the cells entered are tested.
    if (&start != &target && !target.isOpenArea) return false;
    const int leastPenalty = PrepareNodes(grid);
    start.gCost = 0;
    start.parent = &start;
    _open.Clear();
    _open.Add(start);

    while (_open.Count() > 0) {
        GridNode& current = _open.RemoveFirst();
        current.isSettled = true;
        // Tested on removal, not when the target is first seen, since a cheaper way to it may turn
        // up in between.
        if (&current == &target) return true;

        for (GridNode* next : grid.GetWalkableNeighbours(current)) {
            // An excluded target therefore has no way, unless the walker already stands on it.
            if (next->isSettled || !next->isOpenArea || IsAmongCells(except, CellOfNode(*next))) continue;
            const int cost = current.gCost + GetDistance(current, *next) + next->movementPenalty;
            // Slots noted in an earlier search do no harm: Contains also compares the item in the
            // slot.
            const bool isKnown = _open.Contains(*next);
            if (isKnown && cost >= next->gCost) continue;

            next->gCost = cost;
            // At 5 by 3 cells with a least penalty of 10 this is 62 + 50 = 112. A higher estimate
            // than the true cost could make the search miss the cheapest way.
            next->hCost = GetDistance(*next, target) + leastPenalty * StepsBetween(*next, target);
            next->parent = &current;
            // The cost has only fallen, so moving the node up is enough.
            if (isKnown) _open.UpdateItem(*next);
            else _open.Add(*next);
        }
    }
    return false;
}

// Forgets the last search, and gives the least penalty on the grid.
int Pathfinding::PrepareNodes(WorldGrid& grid) {
    int leastPenalty = INT_MAX;
    grid.ForEach([&](GridNode* node, int, int) {
        if (!node) return;
        node->isSettled = false;
        // Nodes that can't be walked count too; that can only lower the estimate, never push it
        // above the true cost.
        leastPenalty = std::min(leastPenalty, node->movementPenalty);
    });
    return leastPenalty;
}

// Valid only after a successful search, whose parents lead from the end back to the start. If both
// are the same node, the chain holds just that one.
Pathfinding::Chain Pathfinding::RetracePath(const GridNode& start, const GridNode& end) {
    Chain chain{&end};
    while (chain.back() != &start) chain.push_back(chain.back()->parent);
    std::reverse(chain.begin(), chain.end());
    return chain;
}

// With both ends of the chain.
Pathfinding::Chain Pathfinding::TurningPoints(const Chain& chain) {
    Chain turns;
    TileIndexer direction;
    for (std::size_t i = 1; i < chain.size(); ++i) {
        const TileIndexer step = CellOfNode(*chain[i]) - CellOfNode(*chain[i - 1]);
        // For the cells (0,0), (1,0), (2,0), (2,1) the direction changes at (2,0), so (0,0), (2,0)
        // and (2,1) remain.
        if (step != direction) turns.push_back(chain[i - 1]);
        direction = step;
    }
    turns.push_back(chain.back());
    return turns;
}

// Leaves out each turn that a walker can see past.
std::vector<Vector3> Pathfinding::SimplifyPath(const WorldGrid& grid, const Chain& chain, Vector3 realEndPos,
                                               Cells except) {
    const Chain turns = TurningPoints(chain);
    std::vector<Vector3> path;
    const GridNode* current = turns.front();
    for (std::size_t i = 1; i < turns.size(); ++i) {
        if (LineOfSight(grid, *current, *turns[i], except)) continue;
        // The last turn still in sight becomes the next point. With turns A, B, C, D, where A sees
        // B but not C, and B sees D, the path is B and the end.
        current = turns[i - 1];
        path.push_back(current->worldIsoPosition);
    }
    path.push_back(realEndPos);
    return path;
}

// Visits every cell that the line touches, both ends included. Closed areas don't bar the sight.
bool Pathfinding::LineOfSight(const WorldGrid& grid, const GridNode& a, const GridNode& b, Cells except) {
    const int dx = std::abs(b.gridX - a.gridX), dy = std::abs(b.gridY - a.gridY);
    const int stepX = b.gridX > a.gridX ? 1 : -1, stepY = b.gridY > a.gridY ? 1 : -1;
    TileIndexer cell = CellOfNode(a);
    int error = dx - dy;
    // Moves along one axis at a time, so dx + dy + 1 cells are tested. For dx 2 and dy 1 they are
    // (0,0), (1,0), (1,1), (2,1). On a tie, with error 0, y goes first.
    for (int left = dx + dy + 1; left > 0; --left) {
        if (!grid.IsWalkable(cell.x, cell.y) || IsAmongCells(except, cell)) return false;
        if (error > 0) {
            cell.x += stepX;
            error -= 2 * dy;
        } else {
            cell.y += stepY;
            error += 2 * dx;
        }
    }
    return true;
}
