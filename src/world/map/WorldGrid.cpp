/*
 * Keeps the nodes on which paths are searched, one for a cell, together with lists of them by
 * area. Init has to come first; AddTile then creates or updates nodes, and the neighbour queries
 * read their walkable flags as they are at that moment.
 */
#include "world/map/WorldGrid.h"

#include "engine/values/Numbers.h"
#include "world/TilePlaces.h"
#include "world/map/Tile.h"

void WorldGrid::Init(int width, int height) {
    WorldGridMap::Init(width, height);
    // These lists point into the slots that were just replaced.
    _gridNodeInArea.Clear();
}

GridNode& WorldGrid::AddTile(const Tile& tile, bool isOpenArea, const std::optional<std::string>& areaName) {
    const auto [x, y] = tile.Index;
    GridNode* node = Get(x, y);
    // Only the first tile on a cell decides whether it is walkable, and an empty name makes it
    // blocked. Later tiles update the same node but leave that flag alone.
    if (!node) node = &Set(x, y, {!tile.Name.empty(), ExtensionMethod::ConvertToIsoPosition(tile.Index), x, y, 0});
    node->tile = &tile;
    node->isOpenArea = isOpenArea;
    node->movementPenalty = TILE_PENALTY;
    AddGridNodeInArea(areaName, *node);
    return *node;
}

void WorldGrid::AddGridNodeInArea(const std::optional<std::string>& areaName, GridNode& node) {
    if (areaName) _gridNodeInArea[*areaName].push_back(&node);
}

const std::vector<GridNode*>* WorldGrid::GetGridNodeInArea(std::string_view areaName) const {
    return _gridNodeInArea.Find(areaName);
}

GridNode* WorldGrid::NodeFromWorldPoint(Vector3 isoPosition) {
    const auto [x, y] = ExtensionMethod::ConvertToIndex(isoPosition);
    return Get(x, y);
}

bool WorldGrid::IsWalkable(int x, int y) const {
    const GridNode* node = Get(x, y);
    return node && node->walkable;
}

WorldGrid::Neighbours WorldGrid::GetNeighbours(const GridNode& node) {
    Neighbours around;
    // Looks at the 3 x 3 block around the node, so there are at most 8 neighbours, and at most 3
    // in a corner of the map.
    for (int x = node.gridX - 1; x <= node.gridX + 1; ++x)
        for (int y = node.gridY - 1; y <= node.gridY + 1; ++y)
            if (GridNode* other = Get(x, y); other && other != &node) around.nodes[around.count++] = other;
    return around;
}

WorldGrid::Neighbours WorldGrid::GetWalkableNeighbours(const GridNode& node) {
    Neighbours walkable;
    for (GridNode* other : GetNeighbours(node)) {
        const bool isStraight = other->gridX == node.gridX || other->gridY == node.gridY;
        // A diagonal step needs both cells beside it to be walkable, so that no path cuts a
        // blocked corner: from (2, 2) to (3, 3), these are (3, 2) and (2, 3).
        const bool isReached =
            isStraight || (IsWalkable(other->gridX, node.gridY) && IsWalkable(node.gridX, other->gridY));
        if (other->walkable && isReached) walkable.nodes[walkable.count++] = other;
    }
    return walkable;
}

// Despite the name, true makes the cells walkable again. Cells without a node are skipped.
void WorldGrid::SetDisableGrid(std::span<const Vector2> cells, bool bWalkable) {
    for (const Vector2 cell : cells)
        if (GridNode* node = Get(Numbers::ToInt(cell.x), Numbers::ToInt(cell.y))) node->walkable = bWalkable;
}
