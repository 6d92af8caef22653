#pragma once

#include <array>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/values/OrderedMap.h"
#include "world/map/CellArray.h"
#include "world/map/GridNode.h"

using WorldGridMap = CellArray<GridNode>;

// Where characters may walk: a node for each cell that has a tile. Nobody walks on a cell without a node.
class WorldGrid : public WorldGridMap {
public:
    static constexpr int TILE_PENALTY = 10;

    // Up to eight nodes around one, x outermost.
    struct Neighbours {
        std::array<GridNode*, 8> nodes;
        int count = 0;

        GridNode* const* begin() const { return nodes.data(); }
        GridNode* const* end() const { return nodes.data() + count; }
    };

    void Init(int width, int height);
    void Clear() { Init(0, 0); }

    // Gives the cell of a tile its node, which is walkable unless the tile is a hole. The tile must outlive the grid.
    GridNode& AddTile(const Tile& tile, bool isOpenArea, const std::optional<std::string>& areaName);
    void AddGridNodeInArea(const std::optional<std::string>& areaName, GridNode& node);
    const std::vector<GridNode*>* GetGridNodeInArea(std::string_view areaName) const;  // null for an area without nodes

    GridNode* NodeFromWorldPoint(Vector3 isoPosition);  // null where there is none
    bool IsWalkable(int x, int y) const;
    Neighbours GetNeighbours(const GridNode& node);
    Neighbours GetWalkableNeighbours(const GridNode& node);  // a diagonal step never cuts a corner

    // Leaves blockingWeight as it is. Fractions of the cells are cut off.
    void SetDisableGrid(std::span<const Vector2> cells, bool bWalkable);

private:
    OrderedMap<std::string, std::vector<GridNode*>> _gridNodeInArea;
};
